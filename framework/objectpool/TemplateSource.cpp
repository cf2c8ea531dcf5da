/*
 * Decides where templates come from: g_Source is the open bundles unless Use puts another source
 * in place.
 */
#include "framework/objectpool/TemplateSource.h"

#include "engine/asset/Assets.h"

namespace halcyon {
namespace {

class BundleLoading final : public TemplateSource::Loading {
public:
    // Stop is not overridden, so a stopped request just lets go of its load.
    explicit BundleLoading(Ptr<AssetLoading> loading) : m_Loading(std::move(loading)) {}
    bool IsDone() override { return m_Loading->IsDone(); }

private:
    const Ptr<AssetLoading> m_Loading;
};

class OpenBundles final : public TemplateSource {
public:
    Ptr<ObjectTemplate> Load(const std::string& path) override { return Assets::Load<ObjectTemplate>(path); }
    Ptr<Loading> LoadAsync(const std::string& path) override {
        Ptr<AssetLoading> loading = Assets::LoadAsync(path, ObjectTemplate::StaticType());
        return loading ? Make<BundleLoading>(loading) : nullptr;
    }
};

OpenBundles g_Bundles;
TemplateSource* g_Source = &g_Bundles;

}  // namespace

TemplateSource& TemplateSource::Get() {
    return *g_Source;
}
// Only the pointer is kept, so a source must stay alive until it is replaced.
void TemplateSource::Use(TemplateSource* source) {
    g_Source = source ? source : &g_Bundles;
}

}  // namespace halcyon
