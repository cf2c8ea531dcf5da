#pragma once

#include "engine/scene/ObjectTemplate.h"

namespace halcyon {

/// Where the pools get their templates from: the open bundles, until a loader takes over with `Use`.
class TemplateSource {
public:
    /// A template on its way. Once that is done, `Load` has it at once.
    class Loading : public Counted {
    public:
        virtual bool IsDone() = 0;
        virtual void Stop() {}
    };

    virtual ~TemplateSource() = default;
    /// Nothing when there is none.
    virtual Ptr<ObjectTemplate> Load(const std::string& path) = 0;
    /// Nothing when there is nothing to wait for.
    virtual Ptr<Loading> LoadAsync(const std::string& path) = 0;

    static TemplateSource& Get();
    static void Use(TemplateSource* source);  ///< null: the open bundles
};

}  // namespace halcyon
