/*
 * Keeps one entity's buffs in a container and derives from them what the entity may do and how it
 * looks. After a buff comes or goes, UpdateFlags reads the list anew, tells the buff status hub
 * what has changed and stops the entity if it is now held; then the change callback hears of it.
 * OnTick takes completed buffs out through the same removeBuff. Buff effects hand in pictures, and
 * the display component is then told to update its looks.
 */
#include "game/play/battle/BuffComponent.h"

#include <utility>

#include "api/client/scene_battle.pb.h"
#include "assets/facade/ResFacade.h"
#include "config/ConfigFacade.h"
#include "config/catalogue/BattleTables.h"
#include "config/table/ConfigUtil.h"
#include "config/table/ScriptRows.h"
#include "engine/core/Text.h"
#include "engine/object/ClassBuilder.h"
#include "game/play/battle/BuffEffect.h"
#include "game/play/battle/SkillElementType.h"
#include "game/play/entity/Subjects.h"
#include "game/play/parts/MoveComponent.h"
#include "game/play/presentation/DisplayComponent.h"
#include "scripted/messages/ConvertMessage.h"

namespace halcyon {

namespace {
constexpr float kFullVolume = 100000;
}  // namespace

// Also the way in for a buff that is sent again, which the container refreshes in place. A buff
// that its own start or an observer has already removed has layer 0 by the time of the callback,
// so it is reported as gone.
Ptr<BuffEntity> BuffComponent::addBuff(const api::scene::SkillElement& element) {
    Wake();  // first: one whose start fails stays, and must end
    const Ptr<BuffEntity> buff = IsRelease() ? nullptr : m_BuffContainer->addBuff(element);
    if (!buff) return nullptr;
    UpdateFlags();
    m_BuffChangeCallback(buff->GetElementType(), buff->GetLayer());
    return buff;
}

// The buff leaves the list before the flags are worked out, or it would still count. Its ending
// effect needs a visible owner, which is why the flags come before Remove. The element type
// survives Remove, so the callback can still be told it. An unknown id changes nothing and returns
// null.
Ptr<BuffEntity> BuffComponent::removeBuff(std::uint64_t buffId) {
    const Ptr<BuffEntity> buff = m_BuffContainer->TakeOut(buffId);
    if (!buff) return nullptr;
    UpdateFlags();  // first: who comes out of hiding is seen to do so
    buff->Remove();
    m_BuffChangeCallback(buff->GetElementType(), 0);
    return buff;
}

void BuffComponent::setBuffChangeCallback(ChangeCallback callback) {
    if (!IsRelease()) m_BuffChangeCallback = std::move(callback);
}

void BuffComponent::OnTick(float) {
    if (getBuffCount() == 0) return Rest();
    // Searches from the start after each removal, because observers and the callback may change
    // the list meanwhile. Once the last buff has gone, the component rests at the next tick, until
    // addBuff wakes it.
    while (const BuffEntity* over = FindBuff([](const BuffEntity& buff) { return buff.IsCompleted(); }))
        removeBuff(over->GetId());
}

// The callback goes first, so nothing is reported to it while the buffs are let go.
void BuffComponent::OnRelease() {
    m_BuffChangeCallback = nullptr;
    m_BuffContainer->Release();
}

void BuffComponent::UpdateFlags() {
    using Hub = BuffStatusSubject;
    using Element = SkillElementType;
    // The rows are handled in this order. A null announcement means that the flag changes
    // silently, as for ForbidMove and ForbidSkill.
    static constexpr struct {
        int type;
        bool BuffComponent::*flag;
        void (Hub::*announce)(GameEntity&);
    } kFlags[] = {
        {Element::Freeze, &BuffComponent::m_IsFreeze, &Hub::dispatchEntityFreezeChange},
        {Element::ForbidMove, &BuffComponent::m_IsForbidMove, nullptr},
        {Element::ForbidSkill, &BuffComponent::m_IsForbidSkill, nullptr},
        {Element::HitFly, &BuffComponent::m_IsHitFly, &Hub::dispatchEntityHitFlyChange},
        {Element::ChangeVisible, &BuffComponent::m_IsStealth, &Hub::dispatchEntityStealthChange},
        {Element::Confusion, &BuffComponent::m_IsConfusion, &Hub::dispatchEntityConfusionChange},
        {Element::Dark, &BuffComponent::m_IsDark, &Hub::dispatchEntityDarkChange},
        {Element::Imprison, &BuffComponent::m_IsImprison, &Hub::dispatchEntityImprison},
    };
    GameEntity& entity = GetEntity();
    Hub& hub = *entity.getBuffStatusSubject();
    const bool wasHeld = IsHeld();
    for (const auto& [type, flag, announce] : kFlags) {
        const bool isOn = hasBuffByType(type);  // each at its turn: an observer may change the buffs
        // The flag is set before it is announced, so an observer that asks the component gets the
        // new answer.
        if (std::exchange(this->*flag, isOn) == isOn) continue;
        if (announce) (hub.*announce)(entity);
    }
    // Only the step from free to held stops the entity: a freeze on top of a ForbidMove finds
    // wasHeld true and does nothing more here.
    if (IsHeld() && !wasHeld) entity.Get<MoveComponent>()->StopMove();

    // The last such buff in the list decides, and 0 stands for none. With ids 7 and then 9 in the
    // list, 9 counts; removing 7 is silent, while removing 9 falls back to 7 and is announced.
    std::uint64_t volumeBuff = 0;
    for (const Ptr<BuffEntity>& buff : m_BuffContainer->GetBuffs())
        if (buff->GetElementType() == Element::VolumeBig) volumeBuff = buff->GetId();
    if (std::exchange(m_VolumeBigBuffId, volumeBuff) != volumeBuff) hub.dispatchEntityVolumeChange(entity);
}

void BuffComponent::OnDisplayVisibleUpdate(bool isShow) {
    // Walks a copy, since showing or hiding an effect may change the list.
    for (const Ptr<BuffEntity>& buff : std::vector(m_BuffContainer->GetBuffs()))
        if (const Ptr<BuffEffect> effect = buff->getBuffEffect()) effect->SetInView(isShow);
}

void BuffComponent::addBuffTexture(BuffEntity* buff, const std::string& textureName) {
    m_Pictures.emplace_back(buff,
                            ResFacade::LoadTexture2DByPath("Effect/ElementEffect/" + textureName + ".png"));
    UpdateLooks();
}

void BuffComponent::removeBuffTexture(BuffEntity* buff) {
    // Effects call this when they hide, even if they gave no picture; the looks are then left
    // alone.
    if (std::erase_if(m_Pictures, [&](const auto& picture) { return picture.first == buff; }) > 0)
        UpdateLooks();
}

void BuffComponent::UpdateLooks() const {
    if (DisplayComponent* display = GetEntity().Get<DisplayComponent>()) display->UpdateLooks();
}

// ---- Questions. All pass over a buff without rows. --------------------------------------------------------

BuffEntity* BuffComponent::GetBuffByGroupId(int groupId) const {
    return m_BuffContainer->Find([&](const BuffEntity& buff) {
        return buff.GetSkillElementLvCvo() && buff.GetSkillElementLvCvo()->GroupId == groupId;
    });
}

// A buff without rows has type 0, so the row check keeps it from answering a question for type 0.
bool BuffComponent::hasBuffByType(int elementType) const {
    return m_BuffContainer->Find([&](const BuffEntity& buff) {
        return buff.GetSkillElementCvo() && buff.GetElementType() == elementType;
    });
}

bool BuffComponent::hasBuffByType(int elementType, EntityId source) const {
    return m_BuffContainer->Find([&](const BuffEntity& buff) {
        return buff.GetSkillElementCvo() && buff.GetElementType() == elementType &&
               buff.GetBuffSourceId() == source;
    });
}

// A parameter of "150000" gives 1.5. While the flags are being announced, the stored id may belong
// to a buff already taken out; the search then finds nothing and the factor is 1.
float BuffComponent::getBuffVolume() const {
    const BuffEntity* buff = m_VolumeBigBuffId ? getBuff(m_VolumeBigBuffId) : nullptr;
    const SkillElementCVO* row = buff ? buff->GetSkillElementCvo() : nullptr;
    if (!row || row->elementParameter.empty()) return 1;
    return Text::Parse<float>(row->elementParameter[0]) / kFullVolume;
}

const SkillElementCVO* BuffComponent::getBuffContinueAnimation() const {
    // Looked up in the table rather than in the list, so it does not depend on the buff still
    // being there.
    if (PlayingAnimationElement > 0) return GetTable<SkillElementCTable>().getByID(PlayingAnimationElement);
    const SkillElementCVO* last = nullptr;
    for (const Ptr<BuffEntity>& buff : m_BuffContainer->GetBuffs()) {
        const SkillElementCVO* row = buff->GetSkillElementCvo();
        if (row && !TableUtil::isEmptyString(row->elementContinueAction)) last = row;
    }
    return last;
}

HALCYON_DESCRIBE(BuffComponent) {
    using Self = BuffComponent;
    type.Constructor<GameEntity&>()
        .Property("PlayingAnimationElement", &Self::PlayingAnimationElement)
        .Property("volumeBigBuffId", &Self::GetVolumeBigBuffId)
        .Property("isForbidMove", &Self::isForbidMove)
        .Property("isForbidSkill", &Self::isForbidSkill)
        .Property("isFreeze", &Self::isFreeze)
        .Property("isHitFly", &Self::isHitFly)
        .Property("isStealth", &Self::isStealth)
        .Property("isConfusion", &Self::isConfusion)
        .Property("isImprison", &Self::isImprison)
        .Property("isBlackScreen", &Self::isBlackScreen)
        .Method("hasBuffByType", Overload<int>(&Self::hasBuffByType))
        .Method("hasBuffByType", Overload<int, EntityId>(&Self::hasBuffByType))
        .Method("addBuff", &Self::addBuff)
        .Method("removeBuff", &Self::removeBuff)
        .Method("setBuffChangeCallback", &Self::setBuffChangeCallback)
        .Method("getBuff", &Self::getBuff)
        .Method("getBuffAt", &Self::getBuffAt)
        .Method("getBuffCount", &Self::getBuffCount)
        .Method("GetBuffByGroupId", &Self::GetBuffByGroupId)
        .Method("hasBuffByGroupId", &Self::hasBuffByGroupId)
        .Method("addBuffTexture", &Self::addBuffTexture)
        .Method("removeBuffTexture", &Self::removeBuffTexture)
        .Method("getBuffVolume", &Self::getBuffVolume)
        .Method("getBuffContinueAnimation", &Self::getBuffContinueAnimation);
}

}  // namespace halcyon
