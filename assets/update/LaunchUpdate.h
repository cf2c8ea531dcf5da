#pragma once

#include "assets/update/VersionCheckUpdate.h"

namespace halcyon {

/// What the client does between its start and the game: opens the bundle store and, where the build wants that, brings the
/// bundles up to date. Whoever shows it asks for the progress in each frame. Failures are put to the player as UI_UpdateTip,
/// which leads to another try, so the only way out is `whenDone`, or the end of the client.
class LaunchUpdate final : public Counted {
public:
    ~LaunchUpdate() override { StopListening(); }

    /// `whenDone` runs once, possibly inside the call.
    void Start(const Callback<void()>& whenDone);

    bool IsDone() const { return m_IsDone; }
    float GetProgress() const { return m_Progress->progress; }       ///< 0…1 of the present step
    const std::string& GetText() const { return m_Progress->tips; }  ///< for below the bar; may be empty

private:
    void StopListening();
    void OnProgress(const Ptr<ProgressVO>& progress);
    void Finish();

    Ptr<VersionCheckUpdate> m_Update;
    Ptr<ProgressVO> m_Progress = Make<ProgressVO>();
    Callback<void()> m_WhenDone;
    bool m_IsDone = false;
};

}  // namespace halcyon
