/*
 * Shows a dropped item from its jump out of the source to its arrival at the owner. Show leases an
 * icon and a name tag from the pool and starts two tweens; these call Jump while they run and Land
 * at the end. PickUp gives the leased objects back and puts a flying effect in their place, which
 * Update then moves frame by frame: first a delay, then Swing, then FlyTo until the owner is
 * reached. Release ends the drop at any of these stages, and afterwards Show, PickUp and Update do
 * nothing.
 */
#include "game/play/world/DropItem.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <utility>

#include "config/ConfigFacade.h"
#include "config/NamedResources.h"
#include "config/catalogue/CharacterTables.h"
#include "config/catalogue/SettingTables.h"
#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/core/Random.h"
#include "engine/object/ClassBuilder.h"
#include "engine/render/Camera.h"
#include "engine/text/Markup.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/TextGraphic.h"
#include "framework/math/CoordinateUtil.h"
#include "framework/modules/ModuleManager.h"
#include "game/play/entity/Ground.h"
#include "game/play/fx/EffectResFacade.h"
#include "game/play/fx/SceneRoot.h"
#include "game/play/fx/XEffect.h"
#include "game/play/presentation/DisplayComponent.h"
#include "game/play/world/EntityModule.h"
#include "game/play/world/SceneDropModule.h"
#include "game/stage/camera/CameraManager.h"
#include "ui/hud/UIRoot.h"
#include "ui/localization/LangFacade.h"

namespace halcyon {

namespace {

constexpr const char* kQualityColors[] = {"BFBFBF", "7EABED", "C083FF", "FF6255", "FFD649", "000000"};

constexpr float kJumpSeconds = 0.6f, kJumpHeight = 1.5f;  // "up" is north: the camera looks straight down
constexpr Vector3 kSpin{90, 360, 0};
constexpr float kSpinSeconds = 0.3f;

constexpr float kLongestFlight = 20, kLongestDelay = 1, kSwingSize = 2, kCollectDistance = 0.2f;

std::string GetCaption(const DropItem& drop, const ItemCVO& row) {
    std::string text = LangFacade::GetLang(row.ItemName);
    // Quality 1 takes the first colour and 6 the last; a quality outside that range leaves the
    // name without a colour tag.
    if (drop.Quality >= 1 && drop.Quality <= std::ssize(kQualityColors))
        text = Format("<color=#{0}>{1}</color>", kQualityColors[drop.Quality - 1], text);
    // A drop of somebody else's carries the owner's name on a second line. It is escaped, so that
    // a name with angle brackets is shown as it is and not read as markup.
    if (!Entities().IsMaster(drop.DropBelongerId)) text += '\n' + EscapeMarkup(drop.DropBelongerName);
    return text;
}

// Empties the slot before the release, so a second call for the same slot finds nothing to do.
void ReleaseEffect(Ptr<XEffect>& slot) {
    if (const Ptr<XEffect> effect = std::exchange(slot, nullptr)) effect->Release();
}

}  // namespace

DropItem::DropItem() = default;
DropItem::~DropItem() = default;

void DropItem::Release() {
    if (std::exchange(m_IsRelease, true)) return;
    LeaveGround();
    ReleaseEffect(m_FlyEffect);
}

// ---- On the ground ----------------------------------------------------------------------------------------

void DropItem::Show() {
    // The flag is set before the prefab is loaded: a load that fails is not tried again, and
    // PickUp still takes the drop for a shown one.
    if (m_IsRelease || std::exchange(IsInstantiation, true)) return;
    m_Object = PoolLease(PoolManager::LoadGameObject("UI/Prefab/drop/DropItem.prefab"));
    if (!m_Object) return;
    m_Label = PoolLease(PoolManager::LoadGameObject("UI/Prefab/drop/DropName.prefab"));

    const Ref<Transform> object = m_Object.Get()->GetTransform(), label = m_Label.Get()->GetTransform();
    if (const Ref<UIRoot> hud = UIRoot::GetInstance()) {
        hud->Add<&UIRoot::m_DropContainer>(object);
        hud->Add<&UIRoot::m_DropTextContainer>(label);
    }
    const float scale = GetTable<ItemBaseCTable>().GetDropItemIconScale();
    for (const Ref<Transform>& part : {object, label}) {
        part->SetPosition(Pos);
        part->SetLocalScale({scale, scale, scale});
    }
    // Both name parts stay hidden during the jump, until Land shows them.
    FindPart("Name")->GetObject()->SetActive(false);
    m_Label.Get()->SetActive(false);
    Dress();

    m_IsJump = true;
    // Must be read before the spin begins, as StopTweens puts the icon back to it.
    m_IconAtRest = FindPart("Icon")->GetLocalRotation();
    m_Spin = Tweens::Spin(FindPart("Icon"), kSpin, kSpinSeconds);
    // The tween runs evenly because Jump does its own easing, a different one for each half.
    m_Jump = Tweens::Float(0, 1, kJumpSeconds, {this, &DropItem::Jump});
    m_Jump->SetEase(Ease::Linear)->OnComplete({this, &DropItem::Land});
}

Ref<Transform> DropItem::FindPart(std::string_view name) const {
    return m_Object.Get()->GetTransform()->Find(name);
}

void DropItem::Dress() {
    const ItemCVO* row = GetTable<ItemCTable>().getByID(ItemId);
    // Without a row the text is emptied, since the label comes from a pool and may still carry the
    // caption of its last user.
    if (const auto text = m_Label.Get()->GetTransform()->Find("Name")->GetComponent<TextGraphic>())
        text->SetText(row ? GetCaption(*this, *row) : "");
    if (const Ref<Image> icon = FindPart("Icon")->GetComponent<Image>(); icon && row) {
        icon->SetSprite(NamedResources::LoadSpriteByName(row->ItemIcon));
        icon->SetEnabled(bool(icon->GetSprite()));  // without one it would be a white square
    }
    if (Quality < 1) return;
    m_Glow = EffectResFacade::CreateNoneDestroyEffect(
        Format("Effect/CommonEffect/itemDropEffect_{0}.prefab", Quality));
    m_Glow->SetParent(m_Object.Get()->GetTransform());
}

// Moves x evenly, while z rises to a top and falls to the landing place; y stays at the start's.
// With Pos.z 0 and DropPos.z 2 the top is 1 + 1.5 = 2.5: a quarter of the way in, z is about 1.77,
// at half it is 2.5 by either branch, and at the end 2.
void DropItem::Jump(float progress) {
    const float top = (Pos.z + DropPos.z) / 2 + kJumpHeight;
    const float z = progress < 0.5f
                        ? std::lerp(Pos.z, top, float(Evaluate(Ease::SineOut, progress * 2)))
                        : std::lerp(top, DropPos.z, float(Evaluate(Ease::SineIn, progress * 2 - 1)));
    m_Object.Get()->GetTransform()->SetPosition({std::lerp(Pos.x, DropPos.x, progress), Pos.y, z});
}

// Runs when the jump is complete. The label has not moved with the object until now, so it is set
// to where that has landed.
void DropItem::Land() {
    StopTweens();
    FindPart("Name")->GetObject()->SetActive(true);
    m_Label.Get()->SetActive(true);
    m_Label.Get()->GetTransform()->SetPosition(m_Object.Get()->GetTransform()->GetPosition());
}

void DropItem::StopTweens() {
    // The flag says whether there are tweens to stop, so the call from LeaveGround after a landing
    // does nothing. The icon is looked up in the leased object, which must therefore still be held
    // here.
    if (!std::exchange(m_IsJump, false)) return;
    std::exchange(m_Spin, nullptr)->Kill();
    std::exchange(m_Jump, nullptr)->Kill();
    // Or it would lie upside down, and so for its next user.
    FindPart("Icon")->SetLocalRotation(m_IconAtRest);
}

// The order matters: the tweens move the leased object and the glow hangs below it, so both must
// be gone before it returns to the pool for another drop.
void DropItem::LeaveGround() {
    StopTweens();
    ReleaseEffect(m_Glow);
    m_Object.GiveBack();
    m_Label.GiveBack();
}

// ---- In the air -------------------------------------------------------------------------------------------

void DropItem::PickUp() {
    if (m_IsRelease || IsMove) return;
    // A drop may be picked up in mid-jump. The jump is then cut short, and the flight starts from
    // DropPos all the same.
    LeaveGround();
    const GameEntity* owner = Entities().GetEntity(DropBelongerId);
    auto* display = FindComponent<DisplayComponent>(owner);
    // Squares are compared, which saves a root: the limit of 20 becomes 400.
    if (!IsInstantiation || !display ||
        SquaredDistance(owner->GetDisplayPosition(), DropPos) > kLongestFlight * kLongestFlight)
        return Release();

    m_FlyEffect = EffectResFacade::CreateNoneDestroyEffect(
        Format("Effect/CommonEffect/itemDropCollect_{0}.prefab", Quality));
    m_FlyEffect->SetParent(GetSceneRoot(SceneRoot::Effect));
    m_FlyEffect->SetPosition(DropPos);

    IsMove = true;
    m_FlyTime = 0;
    m_FlySpeed = GetTable<ItemBaseCTable>().GetDropItemFlyInitialVelocity();
    // Drops that are picked up together set out at different moments, spread over up to a second.
    m_FlyDelay = Random::Shared().Float(0, kLongestDelay);
    // Taken once, at the start; FlyTo adds it to wherever the owner stands in that frame.
    m_FlyOffset = OnGround(display->GetBonePosition(BoneEnum::CenterBody, true));
    const Vector3 onScreen = CoordinateUtil::DirectionFromWorldToCamera(
        CameraManager::GetInstance()->GetCamera(), owner->GetDisplayPosition() - DropPos);
    // Only the sign of x counts: with the owner to the right on the screen it is -1, and with him
    // straight above or below it is 1.
    m_SwingSide = onScreen.x > 0 ? -1 : 1;  // away from the owner
}

// The effect exists only between PickUp and Release, so it serves as the sign of a flight. The
// owner is looked up in each frame, as he may leave during the delay too. With a FirstFlyTime of 0
// the swing is skipped, and Swing does not divide by it.
void DropItem::Update() {
    if (!m_FlyEffect) return;
    const GameEntity* owner = Entities().GetEntity(DropBelongerId);
    if (!owner)
        Release();
    else if (m_FlyDelay > 0)
        m_FlyDelay -= float(Clock::Step());
    else if (m_FlyTime < FirstFlyTime)
        Swing();
    else
        FlyTo(*owner);
}

// The place is worked out anew from DropPos, not added to the last one. At 0.25 of 0.5 seconds the
// progress is 0.5; if EvaluateX then gives 0.3 and the side is -1, the effect is 0.6 to the
// negative side in x. The time runs on even without the module, so that the flight cannot stick
// here.
void DropItem::Swing() {
    if (const Ptr<SceneDropModule> drops = Module<SceneDropModule>()) {
        const float progress = m_FlyTime / FirstFlyTime;
        const Vector3 swing{m_SwingSide * drops->EvaluateX(progress), 0, drops->EvaluateY(progress)};
        m_FlyEffect->SetPosition(OnGround(DropPos) + swing * kSwingSize);
    }
    m_FlyTime += float(Clock::Step());
}

void DropItem::FlyTo(const GameEntity& owner) {
    const Vector3 position = m_FlyEffect->GetPosition();
    const Vector3 way = OnGround(owner.GetDisplayPosition() + m_FlyOffset - position);
    const float step = m_FlySpeed * float(Clock::Step());
    // Arrived once the way left is no longer than this frame's step, so that a fast effect does
    // not shoot past and turn back: with a step of 0.5 and 0.4 to go it is collected. The lower
    // limit also keeps a way of no length from being normalized.
    if (way.Length() > std::max(step, kCollectDistance)) {
        m_FlyEffect->SetPosition(position + way.Normalized() * step);
        // For each frame, not each second.
        m_FlySpeed += GetTable<ItemBaseCTable>().GetDropItemFlyAcceleration();
        return;
    }
    // Ends the flying effect; the flash is another one, which hangs on the owner and outlives this
    // drop.
    Release();
    EffectResFacade::CreateAutoDestroyEffect("Effect/CommonEffect/itemDropCollect_Flash.prefab")
        ->hangEffect(owner.Get<DisplayComponent>(), nullptr, true);
}

HALCYON_DESCRIBE(SceneDropMoveData) {
    using Self = SceneDropMoveData;
    type.Constructor<>()
        .Setting("MoveXCurve", &Self::MoveXCurve)
        .Setting("MoveYCurve", &Self::MoveYCurve)
        .Setting("Duration", &Self::Duration);
}

HALCYON_DESCRIBE(DropItem) {
    using Self = DropItem;
    // IsRelease and IsJump are bound to getters, the other properties to the fields themselves.
    // Show and PickUp test IsInstantiation and IsMove, so a script that writes these changes what
    // the two do.
    type.Constructor<>()
        .Property("ItemId", &Self::ItemId)
        .Property("Count", &Self::Count)
        .Property("Quality", &Self::Quality)
        .Property("DropBelongerId", &Self::DropBelongerId)
        .Property("DropBelongerName", &Self::DropBelongerName)
        .Property("Pos", &Self::Pos)
        .Property("DropPos", &Self::DropPos)
        .Property("time", &Self::time)
        .Property("FirstFlyTime", &Self::FirstFlyTime)
        .Property("IsInstantiation", &Self::IsInstantiation)
        .Property("IsMove", &Self::IsMove)
        .Property("IsRelease", &Self::IsRelease)
        .Property("IsJump", &Self::IsJump)
        .Method("Show", &Self::Show)
        .Method("PickUp", &Self::PickUp)
        .Method("Update", &Self::Update)
        .Method("Release", &Self::Release);
}

}  // namespace halcyon
