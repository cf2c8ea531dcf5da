/*
 * Lends out copies of a template and fills them with a provider's items. SetUp comes first,
 * because without content and template no new cell can be made. After that a cell goes round from
 * Take through Show to Park and back to Take. Filling may run scripts, so Show checks its state
 * again after fetching an item.
 */
#include "ui/list/RingCells.h"

#include "framework/log/XLogger.h"

namespace halcyon {

namespace {

constexpr float kParkingPlace = 10000;

}  // namespace

void RingCells::SetUp(const Component& owner, Ref<RectTransform> content, Ref<SceneObject> itemTemplate) {
    m_Content = content;
    const Ref<Transform> found = itemTemplate ? itemTemplate->GetTransform()
                                 : content    ? content->Find("template")
                                              : nullptr;
    m_Template = found.As<RectTransform>();
    if (m_Template) m_Template->GetObject()->SetActive(false);
    if (!m_Content)
        XLogger::LogError(owner.ToString() + " has no scroll view with a content");
    else if (!m_Template)
        XLogger::LogError(owner.ToString() + " has no template");
}

void RingCells::Bind(Ptr<XUIDataList> provider) {
    // The same provider with an unchanged version is released too; if its version went from 3 to
    // 4, the new function stays.
    if (provider != m_Provider || (provider && provider->GetSourceVersion() == m_BoundSource))
        ReleaseSource();
    m_Provider = std::move(provider);
    if (m_Provider) m_BoundSource = m_Provider->GetSourceVersion();
}

void RingCells::ReleaseSource() {
    if (m_Provider) m_Provider->SetDataSource({});
}

Ref<XRingCell> RingCells::Take(const Callback<void(XRingCell&)>& onNew) {
    while (!m_Parked.empty()) {
        const Ref<XRingCell> cell = m_Parked.front();
        m_Parked.erase(m_Parked.begin());
        // A cell destroyed while parked leaves an empty reference, which is dropped here.
        if (!cell) continue;
        cell->GetObject()->SetActive(true);
        return cell;
    }
    return Create(onNew);
}

Ref<XRingCell> RingCells::Create(const Callback<void(XRingCell&)>& onNew) {
    const Ref<SceneObject> object = GetTemplate() ? m_Template->GetObject()->Copy(m_Content) : nullptr;
    if (!object) return nullptr;
    object->GetTransform()->SetLocalScale({1, 1, 1});
    const Ref<XRingCell> cell = object->GetOrAddComponent<XRingCell>();
    object->SetActive(true);
    XLogger::Guard([&] {
        if (cell) onNew(*cell);
        // Tested again, since onNew may have destroyed the cell.
        if (cell) cell->InitComponent();
    });
    return cell;
}

void RingCells::Show(const Ref<XRingCell>& cell, int index, Vector2 place) {
    cell->SetIndex(index);
    if (m_Template)
        cell->GetObject()->SetName(m_Template->GetObject()->GetName() + '_' + std::to_string(index + 1));
    cell->SetPointXY(place.x, place.y);
    XLogger::Guard([&] {
        // A copy of its own keeps the provider alive if fetching the item binds another one.
        const Ptr<XUIDataList> provider = m_Provider;
        const Value item = index < CountItems() ? provider->GetItemAt(index) : Value();
        // Fetching may have parked the cell or given it another index; the item would then be the
        // wrong one.
        if (cell && cell->GetIndex() == index) cell->SetData(item);
    });
}

void RingCells::Park(const Ref<XRingCell>& cell, bool staysActive) {
    if (!cell) return;
    cell->SetIndex(-1);
    cell->SetPointXY(kParkingPlace, kParkingPlace);
    if (!staysActive) cell->GetObject()->SetActive(false);
    m_Parked.push_back(cell);
}

}  // namespace halcyon
