#pragma once

#include "assets/update/VersionCheckUpdate.h"

namespace halcyon {

/// What the client does between its start and the game: opens the bundle store and, where the build wants
/// that, brings the bundles up to date. The progress goes round as the global event Launch_Progress. Failures
/// are put to the player and lead to another try, so the only way out is `whenDone`, or the client's end.
class LaunchUpdate final : public Counted {
public:
    void Start(const Callback<void()>& whenDone);
    UpdateState GetState() const { return m_Update->GetState(); }

private:
    const Ptr<VersionCheckUpdate> m_Update = Make<VersionCheckUpdate>();
};

}  // namespace halcyon
