#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/asset/Asset.h"
#include "engine/asset/Operation.h"

namespace halcyon {

class AssetLoading;
class BundleFile;
class BundleOpening;
class PackedAsset;

/// An open file of packed assets. Each object is made when it is first asked for, and shared from then on.
/// What an asset needs of others is found by name in all open bundles, so open those too that it depends on.
///
/// Names match without regard to case, with or without the root folder that all names of a bundle begin with.
/// An object of another class than the one asked for counts as none.
class Bundle final : public Counted {
    HALCYON_CLASS(Bundle, Counted)
public:
    /// For all bundles that are opened from now on; 16 letters. Without a key they are plain.
    static void SetKey(std::string key);

    /// Hears of each file that cannot be opened, or has damaged bytes.
    static void WhenDamaged(std::function<void(const std::string& file)> tell);
    void TellDamage() const;

    /// The bundle begins at `offset`. Nothing when it cannot be read or is damaged; the log says why.
    static Ptr<Bundle> Open(const std::string& file, std::uint64_t offset = 0);
    static Ptr<BundleOpening> OpenAsync(const std::string& file, std::uint64_t offset = 0);
    /// Until then it stays open. Those who hold objects of it keep them, unless they are destroyed.
    void Unload(bool destroysObjects = false);

    Ptr<Asset> Load(std::string_view name, const Type& type);
    template <class T>
    Ptr<T> Load(std::string_view name) {
        return Load(name, TypeOf<T>()).template As<T>();
    }
    /// Nothing when the bundle has no such asset.
    Ptr<AssetLoading> LoadAsync(std::string_view name, const Type& type);
    /// All objects of a class, in the order of their names.
    std::vector<Ptr<Asset>> LoadAll(const Type& type);

    // For the engine and the bundle builder.
    Bundle(std::shared_ptr<const BundleFile> file, std::string name);
    ~Bundle() override;
    static const std::vector<Ptr<Bundle>>& AllOpen();
    bool IsOpen() const { return m_IsOpen; }
    const std::shared_ptr<const BundleFile>& GetFile() const { return m_File; }
    std::vector<PackedAsset>& GetAssets() { return m_Assets; }
    std::string ToString() const override { return m_Name; }

private:
    PackedAsset* Find(std::string_view name, const Type& type) const;

    const std::shared_ptr<const BundleFile> m_File;
    const std::string m_Name;
    std::vector<PackedAsset> m_Assets;
    bool m_IsOpen = true;
};

/// A bundle on its way.
class BundleOpening final : public Operation {
    HALCYON_CLASS(BundleOpening, Operation)
public:
    BundleOpening(const std::string& file, std::uint64_t offset, std::string key);
    ~BundleOpening() override;
    /// Finishes first. Nothing when it failed.
    Ptr<Bundle> GetBundle();

private:
    bool Step(bool now) override;

    struct Work;
    std::unique_ptr<Work> m_Work;
    Ptr<Bundle> m_Bundle;
};

/// An asset on its way, with all that it needs.
class AssetLoading final : public Operation {
    HALCYON_CLASS(AssetLoading, Operation)
public:
    AssetLoading(PackedAsset& asset, const Type& type);
    ~AssetLoading() override;
    /// Finishes first. Nothing when it failed.
    Ptr<Asset> GetAsset();
    float GetProgress() const override;

private:
    bool Step(bool now) override;

    struct Work;
    std::unique_ptr<Work> m_Work;
    Ptr<Asset> m_Asset;
};

}  // namespace halcyon
