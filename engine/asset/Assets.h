#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/asset/Bundle.h"

/// Assets by path, wherever they are.
namespace halcyon::Assets {

// ---- In the open bundles, else built in ----

/// "UI/Icon/Coin.png". Nothing when no open bundle has it, or only as an object of another class.
Ptr<Asset> Load(std::string_view path, const Type& type);
template <class T>
Ptr<T> Load(std::string_view path) {
    return Load(path, TypeOf<T>()).template As<T>();
}
/// Whether an open bundle has it, damaged or not.
bool Has(std::string_view path);
/// Nothing when there is no such asset.
Ptr<AssetLoading> LoadAsync(std::string_view path, const Type& type);
/// Bundles open on demand: `open` is called for an asset that none has, and opens the one that does.
void OpenWith(std::function<void(std::string_view path)> open);

// ---- Built in: what the client needs before any bundle is open. Paths have no extension. ----

/// Throws an Error when the file is missing or damaged.
void OpenBuiltIn(const std::string& file);
void UseBuiltIn(Ptr<Bundle> bundle);
Ptr<Asset> LoadBuiltIn(std::string_view path, const Type& type);
template <class T>
Ptr<T> LoadBuiltIn(std::string_view path) {
    return LoadBuiltIn(path, TypeOf<T>()).template As<T>();
}

/// Once a frame: what was read of bundles takes no memory any more.
void EndFrame();

/// Frees every asset that nothing refers to. It is read again when it is needed again.
void UnloadUnreferenced();

}  // namespace halcyon::Assets
