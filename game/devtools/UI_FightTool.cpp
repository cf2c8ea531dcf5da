#include "api/client/message_id.pb.h"
#include "api/client/scene_battle.pb.h"
#include "config/ConfigFacade.h"
#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/object/ClassBuilder.h"
#include "engine/ui/TextGraphic.h"
#include "framework/data/XDataList.h"
#include "game/play/battle/SkillElementType.h"
#include "game/play/battle/SkillRows.h"
#include "game/play/world/EntityModule.h"
#include "online/FacadeNet.h"
#include "protocol/Protocol.h"
#include "ui/list/XRingList.h"
#include "ui/widget/InputItems.h"
#include "ui/widget/XUIGroup.h"
#include "ui/window/XUIManager.h"
#include "ui/window/XUIWindow.h"

namespace halcyon {

/// The damage monitor: adds up what the server reports of one attacker, and lists those messages.
class UI_FightTool final : public XUIWindow {
    HALCYON_CLASS(UI_FightTool, XUIWindow)
public:
    static void Open() { XUIManager::OpenWindow("UI_FightTool"); }

    Ref<XBaseComponent> GetUI(int index) const;
    void OnButtonClick(const XClickParam& click);
    void StartMonitor();  ///< of the entity whose id was entered, else of the own player
    void StopMonitor();
    void UpdateView();
    void AddLog(const std::string& line);
    void OnEmptyEffectNotify(const Value& content);
    void OnSkillElementNotify(const Value& content);

protected:
    void OnInitWindow() override;
    void OnCloseWindow() override { StopMonitor(); }

private:
    EntityId ChooseTarget() const;
    void ShowLog();

    std::vector<Ref<XBaseComponent>> m_Widgets;  // the panel and the buttons
    Ref<XUIGroup> m_Panel;
    Ref<XInputItem> m_IdInput;
    Ref<TextGraphic> m_TotalText, m_RateText;
    Ref<XRingList> m_LogList;
    const Ptr<XUIDataList> m_Log = Make<XUIDataList>();

    EntityId m_TargetId = 0;
    std::int64_t m_TotalDamage = 0;
    double m_StartTime = 0;
    bool m_IsStart = false;
};

using namespace api::client;
using namespace api::scene;

Ref<XBaseComponent> UI_FightTool::GetUI(int index) const {
    if (index < 0 || index >= std::ssize(m_Widgets)) throw Error(Format("There is no widget {0}", index));
    return m_Widgets[std::size_t(index)];
}

void UI_FightTool::OnInitWindow() {
    GetConfig()->uiType = UIType::other;  // the fight goes on beside it
    m_Panel = GetUI(0).As<XUIGroup>();
    if (m_Panel) {
        m_IdInput = m_Panel->GetUI(0).As<XInputItem>();
        m_TotalText = m_Panel->GetUI(1).As<TextGraphic>();
        m_RateText = m_Panel->GetUI(2).As<TextGraphic>();
        m_LogList = m_Panel->GetUI(3).As<XRingList>();
    }
    if (const Ref<XBaseComponent> buttons = GetUI(1))
        buttons->SetCallback(WidgetEvent::Click, {this, &UI_FightTool::OnButtonClick});
    // Now, so that the first buff of a measurement does not wait for them.
    GetTable<SkillElementCTable>().Init();
    GetTable<SkillElementLvCTable>().Init();
}

void UI_FightTool::OnButtonClick(const XClickParam& click) {
    const std::string& name = click.GetActionName();
    if (name == "btn_start") StartMonitor();
    if (name == "btn_end") StopMonitor();
    if (name == "btn_zoom" && m_Panel) m_Panel->SetVisible(!m_Panel->IsVisible());
}

EntityId UI_FightTool::ChooseTarget() const {
    const std::string entered = m_IdInput ? m_IdInput->GetText() : std::string();
    if (const EntityId id = Text::TryParse<EntityId>(entered).value_or(0)) return id;
    const Ptr<EntityModule> entities = Module<EntityModule>();
    const GameEntity* master = entities ? entities->GetMaster() : nullptr;
    return master ? master->GetId() : 0;
}

void UI_FightTool::StartMonitor() {
    StopMonitor();
    m_IsStart = true;
    m_TargetId = ChooseTarget();
    m_TotalDamage = 0;
    m_StartTime = Clock::RealTime();
    m_Log->Clear();
    ShowLog();
    UpdateView();
    FacadeNet::AddListener(TO_CLIENT_EMPTY_EFFECT_NOTIFY, {this, &UI_FightTool::OnEmptyEffectNotify});
    FacadeNet::AddListener(TO_CLIENT_SKILL_ELEMENT_NOTIFY, {this, &UI_FightTool::OnSkillElementNotify});
}

void UI_FightTool::StopMonitor() {
    if (!std::exchange(m_IsStart, false)) return;
    FacadeNet::RemoveListener(TO_CLIENT_EMPTY_EFFECT_NOTIFY, {this, &UI_FightTool::OnEmptyEffectNotify});
    FacadeNet::RemoveListener(TO_CLIENT_SKILL_ELEMENT_NOTIFY, {this, &UI_FightTool::OnSkillElementNotify});
}

void UI_FightTool::UpdateView() {
    const double seconds = Clock::RealTime() - m_StartTime;
    if (m_TotalText) m_TotalText->SetText(Text::From(m_TotalDamage));
    if (m_RateText)
        m_RateText->SetText(seconds < 0.1 ? "0.0" : Text::Fixed(double(m_TotalDamage) / seconds, 2));
}

void UI_FightTool::AddLog(const std::string& line) {
    m_Log->Add(line);
    ShowLog();
}

void UI_FightTool::ShowLog() {
    if (m_LogList) m_LogList->SetData(m_Log);
}

void UI_FightTool::OnEmptyEffectNotify(const Value& content) {
    const auto notify = Protocol::Parse<EmptyEffectNotify>(content.ToText());
    for (const EffectDetail& detail : notify.effect()) {
        if (detail.type() != EFFECT_DETAIL_DAMAGE_NOTIFY) continue;
        const auto damage = Protocol::Parse<DamageActionNotify>(detail.bin());
        if (damage.attacker_id() != m_TargetId) continue;
        AddLog(Format("<color=#ff1111>[DamageNotify]-></color>{0}", Protocol::ToText(damage)));
        m_TotalDamage = std::int64_t(std::uint64_t(m_TotalDamage) + std::uint64_t(damage.val()));  // may wrap
        UpdateView();
    }
}

void UI_FightTool::OnSkillElementNotify(const Value& content) {
    const auto notify = Protocol::Parse<SkillElementNotify>(content.ToText());
    if (notify.source_id() != m_TargetId) return;
    for (const SkillElement& element : notify.elements()) {
        if (element.buff_id() == 0)
            AddLog(Format("<color=#11ff11>[SkillElement]-></color>{0}", Protocol::ToText(element)));
        else if (const SkillElementCVO* row = FindElement(element.element_id()))
            AddLog(Format("<color=#1111ff>[Buff]-></color>buffType:{0},{1}",
                          SkillElementType::getType(row->BigType, row->SmallType),
                          Protocol::ToText(element)));
    }
}

HALCYON_DESCRIBE(UI_FightTool) {
    using Self = UI_FightTool;
    type.Stored("componentList", &Self::m_Widgets)
        .Method("Open", &Self::Open)
        .Method("GetUI", &Self::GetUI)
        .Method("OnButtonClick", &Self::OnButtonClick)
        .Method("StartMonitor", &Self::StartMonitor)
        .Method("StopMonitor", &Self::StopMonitor)
        .Method("UpdateView", &Self::UpdateView)
        .Method("AddLog", &Self::AddLog)
        .Method("OnEmptyEffectNotify", &Self::OnEmptyEffectNotify)
        .Method("OnSkillElementNotify", &Self::OnSkillElementNotify);
}

}  // namespace halcyon
