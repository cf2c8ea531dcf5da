/*
 * Names an asset after its file and ends its life: Destroy and the loss of the last holder take
 * the same path, which frees resources once.
 */
#include "engine/asset/Asset.h"

#include "engine/object/ClassBuilder.h"

namespace halcyon {

void Asset::SetPath(std::string path) {
    // Without a "/" the search gives npos, and npos + 1 wraps to 0. "UI/Coin.png" gives start 3
    // and "Coin"; in "a.b/c" the dot lies before start, so the name is "c".
    std::size_t start = path.find_last_of('/') + 1;
    m_Name = path.substr(start,
                         path.find_last_of('.') > start ? path.find_last_of('.') - start : std::string::npos);
    m_Path = std::move(path);
}

void Asset::Destroy() {
    if (IsGone()) return;
    BecomeGone();
    FreeResources();
}

void Asset::OnUnheld() {
    Destroy();
    delete this;
}

std::string Asset::ToString() const {
    return m_Name + " (" + GetType().GetName() + ")";
}

HALCYON_DESCRIBE(Asset) {
    type.Property("name", &Asset::GetName, &Asset::SetName);
}

}  // namespace halcyon
