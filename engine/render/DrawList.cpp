#include "engine/render/DrawList.h"

namespace halcyon {

void DrawList::Clear() {
    m_Items.clear();
    m_Clips.resize(1);
}

int DrawList::AddClip(Vector3 corner, Vector3 oppositeCorner) {
    m_Clips.push_back({corner, oppositeCorner});
    return int(m_Clips.size()) - 1;
}

}  // namespace halcyon
