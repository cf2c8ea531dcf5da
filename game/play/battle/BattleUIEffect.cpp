/*
 * Plays the full-screen shows named in a skill's table row. playBattleUIEffect picks the shows;
 * the cut-in and the flying name each keep one loaded object, which a tween sequence moves and
 * hides at its end, while the dark mask is leased from the pool and ended by a timed call. A
 * second start of the same show cuts the first short, so positions, scale and alphas are set anew
 * before each run. Stop ends whatever is running.
 */
#include "game/play/battle/BattleUIEffect.h"

#include <utility>

#include "assets/facade/ResFacade.h"
#include "config/avatar/AvatarSkinData.h"
#include "config/catalogue/BattleTables.h"
#include "config/table/ScriptRows.h"
#include "engine/object/ClassBuilder.h"
#include "engine/render/Camera.h"
#include "engine/skeleton/SkeletonGraphic.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/TextGraphic.h"
#include "game/play/presentation/DisplayComponent.h"
#include "game/play/world/EntityModule.h"
#include "game/stage/camera/CameraManager.h"
#include "scripted/windows/XLuaComponent.h"
#include "ui/hud/UIRoot.h"
#include "ui/localization/LangOfCell.h"

namespace halcyon {
namespace {

enum : int { kCutIn = 1, kDarkMask = 2, kFlyingName = 3 };

constexpr Vector2 kModelEntry{0, -500}, kModelExit{-800, -500};  // from where it rests
constexpr float kFlightHeight = 150;
constexpr Vector2 kNameParking{0, 100};

// The root is demanded before anything is loaded, so its absence leaves no stray object behind.
Ref<SceneObject> LoadOnScreen(const std::string& path) {
    const UIRoot& root = Need(UIRoot::GetInstance().Get(), "the UI root");
    const Ref<SceneObject> object = ResFacade::LoadGameObjectByPath(path);
    Need(object.Get(), path).GetTransform()->SetParent(root.effectRoot, false);
    return object;
}

template <class T>
Ref<T> NeedPart(Ref<SceneObject> whole, std::string_view path) {
    const Ref<Transform> node = whole->GetTransform()->Find(path);
    return &Need(node ? node->GetComponent<T>().Get() : nullptr, path);
}

// Without a display component the model keeps the look it had. The data goes in before the
// animation is asked for; branch 3 plays "Anim_3_UI", while branch 0 sets the data and starts no
// animation.
void DressAsPlayer(XLuaComponent& view) {
    const auto* display = FindComponent<DisplayComponent>(Entities().GetMaster());
    if (!display) return;
    const int branch = display->GetDisplayJobBranch();
    view.SetData(ToValue(Ptr<AvatarSkinData>(display->GetAvatarSkinData())));
    if (branch > 0) view.CallLuaFunction("PlayAnim", "Anim_" + std::to_string(branch) + "_UI");
}

/// The one before ends: it would pull at the same things, and hide them too early.
Sequence& Restart(Ref<Tween>& show) {
    if (show) show->Kill();
    const Ptr<Sequence> next = Tweens::NewSequence();
    show = next.Get();
    return *next;
}

}  // namespace

void BattleUIEffect::playBattleUIEffect(const SkillMainShowCVO& row) {
    for (const std::optional<IdCount>& entry : row.uiEffect) {
        const auto [effect, milliseconds] = entry.value_or(IdCount());
        if (effect == kCutIn) PlayCutIn(LangOfCell(row.uiEffectTxt));
        if (effect == kDarkMask) PlayDarkMask(float(milliseconds) / 1000);
        if (effect == kFlyingName) PlayFlyingName(LangOfCell(row.uiEffectTxt));
    }
}

// Hides the objects itself instead of counting on a killed sequence to reach its OnComplete.
void BattleUIEffect::Stop() {
    stopDrakMask();
    for (const Ref<Tween>& show : {m_CutInShow, m_NameShow})
        if (show) show->Kill();
    for (const Ref<SceneObject>& shown : {m_CutIn, m_FlyingName})
        if (shown) shown->SetActive(false);
}

void BattleUIEffect::PlayCutIn(const std::string& name) {
    constexpr const char* kModel = "mask/UIModel";
    if (!m_CutIn) {
        m_CutIn = LoadOnScreen("Effect/UIEffect/battle_effect_1.prefab");
        // Read once, straight after loading, because a finished show leaves the model away from
        // its resting place; reading it later would make the offsets add up.
        m_ModelPosition = NeedPart<RectTransform>(m_CutIn, kModel)->GetAnchoredPosition();
    }
    const Ref<SceneObject> panel = m_CutIn;
    panel->SetActive(true);
    const Ref<SkeletonGraphic> backdrop = NeedPart<SkeletonGraphic>(panel, "skel");
    backdrop->GetTracks()->SetAnimation(0, "Anim_Female_14000_UI", false);
    backdrop->Advance(0.01f);
    NeedPart<TextGraphic>(panel, "skillname")->SetText(name);

    const Ref<RectTransform> model = NeedPart<RectTransform>(panel, kModel);
    // With a resting place of (100, 0) the model starts at (100, -500), slides to (100, 0) in 0.3
    // s, waits 0.8 s, then leaves for (-700, -500) in 0.5 s while its height shrinks to nothing.
    // The scale is reset because a finished show left y at 0.
    model->SetAnchoredPosition(m_ModelPosition + kModelEntry);
    model->SetLocalScale({1, 1, 1});
    Restart(m_CutInShow)
        .Append(Tweens::MoveAnchored(model, m_ModelPosition, 0.3f))
        ->AppendPause(0.8f)
        ->Append(Tweens::MoveAnchored(model, m_ModelPosition + kModelExit, 0.5f))
        ->Join(Tweens::Scale(model, {1, 0, 1}, 0.5f))
        ->OnComplete([panel] { panel->SetActive(false); });
    DressAsPlayer(*NeedPart<XLuaComponent>(panel, kModel));
}

void BattleUIEffect::PlayDarkMask(float seconds) {
    // The earlier mask and its timer go first; a timer left over would take the new mask away too
    // soon.
    stopDrakMask();
    const Ref<Camera> camera = CameraManager::GetInstance()->GetCamera();
    const Ref<SceneObject> mask =
        camera ? PoolManager::LoadGameObject("Effect/UIEffect/role_mask.prefab") : nullptr;
    if (!mask) return;
    m_Mask = PoolLease(mask);
    // The pool forgets where an object stood, and in the camera's very place the mask would be clipped.
    Transform& place = *mask->GetTransform();
    if (!m_MaskPlacement) m_MaskPlacement = {place.GetLocalPosition(), place.GetLocalRotation()};
    place.SetParent(camera->GetTransform(), false);
    place.SetLocalPosition(m_MaskPlacement->first);
    place.SetLocalRotation(m_MaskPlacement->second);
    CallLater(seconds, {this, &BattleUIEffect::stopDrakMask});
}

// Also runs with no mask leased, as the first step of a new one. The mask's timer is the one call
// this class schedules, so StopCalls cancels nothing else.
void BattleUIEffect::stopDrakMask() {
    m_Mask.GiveBack();
    StopCalls();
}

void BattleUIEffect::PlayFlyingName(const std::string& name) {
    if (!m_FlyingName) m_FlyingName = LoadOnScreen("Effect/UIEffect/UI_SkillStrikingSmall.prefab");
    const Ref<RectTransform> word = m_FlyingName->GetTransform()->AsRect();
    // The last flight left the word at kNameParking, or part of the way up if it was cut short.
    Need(word.Get(), "the flying name's rectangle").SetAnchoredPosition({});
    m_FlyingName->SetActive(true);
    NeedPart<TextGraphic>(m_FlyingName, "container/iconboard")->SetText(name);

    const Ref<CanvasGroup> container = NeedPart<CanvasGroup>(m_FlyingName, "container");
    const Ref<CanvasGroup> blink = NeedPart<CanvasGroup>(m_FlyingName, "blink");
    container->SetAlpha(1);
    blink->SetAlpha(0);
    // Flashes up and down until 0.3 s, stands until 1.3 s, then rises 150 units and fades at the
    // same time until 1.8 s.
    Restart(m_NameShow)
        .Append(Tweens::Fade(blink, 1, 0.15f))
        ->Append(Tweens::Fade(blink, 0, 0.15f))
        ->AppendPause(1)
        ->Append(Tweens::MoveAnchored(word, {0, kFlightHeight}, 0.5f)->SetEase(Ease::CubicOut))
        ->Join(Tweens::Fade(container, 0, 0.5f)->SetEase(Ease::CubicOut))
        ->OnComplete([word] {
            word->SetAnchoredPosition(kNameParking);
            word->GetObject()->SetActive(false);
        });
}

HALCYON_DESCRIBE(BattleUIEffect) {
    type.Constructor<>()
        .Method("playBattleUIEffect", &BattleUIEffect::playBattleUIEffect)
        .Method("stopDrakMask", &BattleUIEffect::stopDrakMask);
}

}  // namespace halcyon
