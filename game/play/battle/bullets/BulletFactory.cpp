/*
 * Turns a server notify, or a script's call, into the bullet or ground warning that the add-show
 * row asks for. Both notify functions end in createBullet, which checks the numbers, looks up
 * caster, target and row, packs them into a Shot and lets MakeByType pick a maker by AddType. A
 * bullet that comes back is given its id and scale and handed to BulletManager; warnings go to
 * WarningBoxFacade instead and yield nullptr. Init has to run before curves have an effect, as
 * EvaluateBulletCurve reads what it loaded into g_Curves.
 */
#include "game/play/battle/bullets/BulletFactory.h"

#include <cmath>

#include "api/client/scene_battle.pb.h"
#include "assets/facade/ResFacade.h"
#include "config/ConfigFacade.h"
#include "config/catalogue/BattleTables.h"
#include "config/table/ConfigUtil.h"
#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"
#include "game/play/battle/ActorSkillComponent.h"
#include "game/play/battle/BattleEffect.h"
#include "game/play/battle/SkillEffects.h"
#include "game/play/battle/WarningBox.h"
#include "game/play/battle/bullets/BulletManager.h"
#include "game/play/battle/bullets/BulletType.h"
#include "game/play/battle/bullets/PlainBullets.h"
#include "game/play/fx/AudioComponent.h"
#include "game/play/parts/MoveComponent.h"
#include "game/play/presentation/DisplayComponent.h"
#include "game/play/world/EntityModule.h"
#include "game/stage/audio/AudioFacade.h"
#include "scripted/messages/ConvertMessage.h"

namespace halcyon {
namespace {

constexpr float kStandingSeconds = 10;
constexpr std::size_t kStaysParameter = 5;

std::vector<Curve> g_Curves;

/// What the server has said, with its row and those of its entities that are in view.
struct Shot {
    const SkillAddShowCVO& row;
    EntityId casterId;
    GameEntity *caster, *target;
    Vector3 start, end;
    float speed;
    Vector3 scale;
    std::uint64_t buffId;
};

/// The homing bullets of one cast take the row's curves in turn.
int TakeCurve(const Shot& shot) {
    if (!shot.caster) return -1;
    ActorSkillComponent* skills = shot.caster->Get<ActorSkillComponent>();
    // With bulletCurve {2, 5} the first bullet gets curve 2, the second 5 and the third -1, which
    // means no curve; the list doesn't start again. A caster without the component stays at turn 0
    // and so takes the first entry each time.
    const auto turn = std::size_t(skills ? skills->trackBulletCount++ : 0);
    return turn < shot.row.bulletCurve.size() ? shot.row.bulletCurve[turn] : -1;
}

Ptr<XBullet> MakeStanding(const Shot& shot, Vector3 position) {
    return SimpleEffectBullet::New(position, kStandingSeconds, shot.row.EffectName, shot.row.effectEndName,
                                   shot.casterId);
}

Ptr<XBullet> MakeAtCaster(const Shot& shot) {
    return shot.caster ? MakeStanding(shot, shot.caster->GetDisplayPosition()) : nullptr;
}

Ptr<XBullet> MakeAtTarget(const Shot& shot) {
    if (!TableUtil::isEmptyString(shot.row.audioSingle))
        AudioFacade::PlaySoundAtPosition(shot.row.audioSingle, shot.end);
    return MakeStanding(shot, shot.end);
}

Ptr<XBullet> MakeFollowing(const Shot& shot) {
    // The bullet needs an entity to follow; shot.end isn't used in its place.
    if (!shot.target) return nullptr;
    const SkillAddShowCVO& row = shot.row;
    if (AudioComponent* audio = shot.target->Get<AudioComponent>()) audio->PlaySound(row.audioSingle);
    return FollowTargetBullet::New(shot.target, kStandingSeconds, row.EffectName, row.effectEndName,
                                   shot.casterId);
}

Ptr<XBullet> MakeStraight(const Shot& shot) {
    const SkillAddShowCVO& row = shot.row;
    const Ptr<DirectionMoveBullet> bullet =
        DirectionMoveBullet::New(shot.caster, row.bulletTypeOffset, shot.end, shot.speed, -1, row.EffectName,
                                 row.effectEndName, shot.casterId, shot.start);
    // Only a DirectionBullet row with at least six parameters decides this: 0 in the sixth turns
    // auto-complete on, 1 turns it off. Otherwise the bullet keeps its own setting.
    if (row.AddType == BulletType::DirectionBullet && row.AddParameter.size() > kStaysParameter)
        bullet->SetAutoComplete(row.AddParameter[kStaysParameter] < 1);
    return bullet;
}

Ptr<XBullet> MakeHoming(const Shot& shot) {
    const SkillAddShowCVO& row = shot.row;
    return TrackTargetBullet::New(shot.caster, row.bulletTypeOffset, row.bulletShrinkParameter, shot.target,
                                  row.EffectName, shot.speed, shot.start, shot.end, TakeCurve(shot),
                                  row.effectEndName, shot.casterId);
}

Ptr<XBullet> MakeFromOrb(const Shot& shot) {
    const SkillAddShowCVO& row = shot.row;
    return BuffBullet::New(shot.caster, shot.target, shot.buffId, row.bulletShrinkParameter, row.EffectName,
                           shot.speed, shot.start, shot.end, TakeCurve(shot), row.effectEndName,
                           shot.casterId);
}

// The mark has no heading, so it gets the forward axis, which means no turn. The nullptr keeps
// createBullet from handing anything to BulletManager.
Ptr<XBullet> WarnAround(const Shot& shot) {
    WarningBoxFacade::Create(shot.row.Key, shot.start, {0, 0, 1}, shot.scale);
    return nullptr;
}

// The mark points from start to end: from (0, 0, 0) to (0, 0, -5) it is turned by 180 degrees.
Ptr<XBullet> WarnAhead(const Shot& shot) {
    WarningBoxFacade::Create(shot.row.Key, shot.start, shot.end - shot.start, shot.scale);
    return nullptr;
}

// Pairs each AddType that can be shown with its maker. Some BulletType ids, such as TriggerBullet
// and Chasing, have no entry, and MakeByType reports a row that uses one.
constexpr struct {
    int addType;
    Ptr<XBullet> (*make)(const Shot& shot);
} kMakers[] = {
    {BulletType::NormalTest, MakeAtCaster},
    {BulletType::TargetBullet, MakeHoming},
    {BulletType::DirectionBullet, MakeStraight},
    {BulletType::RangeBullet, MakeStraight},
    {BulletType::SingleThunder, MakeFollowing},
    {BulletType::RangeThunder, MakeAtTarget},
    {BulletType::SingleCross, MakeStraight},
    {BulletType::RangeCross, MakeStraight},
    {BulletType::Deflection, MakeHoming},
    {BulletType::ShockWave, MakeAtTarget},
    {BulletType::CircleWarning, WarnAround},
    {BulletType::RectangleWarning, WarnAhead},
    {BulletType::FanWarning, WarnAhead},
    {BulletType::RandomCircleWarning, WarnAround},
    {BulletType::TargetPositionBullet, MakeHoming},
    {BulletType::Annular, MakeAtTarget},
    {BulletType::BuffBullet, MakeFromOrb},
    {BulletType::Bombing, MakeAtTarget},
};

Ptr<XBullet> MakeByType(const Shot& shot) {
    for (const auto& [addType, make] : kMakers)
        if (addType == shot.row.AddType) return make(shot);
    XLogger::LogError("找不到子弹表现类型：" + std::to_string(shot.row.AddType));
    return nullptr;
}

bool ShowsEffects(GameEntity& caster) {
    const DisplayComponent* display = caster.Get<DisplayComponent>();
    return (!display || display->IsShow()) && ShowsEffectsOf(&caster);
}

void Face(GameEntity& caster, Vector3 point) {
    const Vector3 direction = point - caster.GetDisplayPosition();
    caster.Get<MoveComponent>()->changeDisplayDirection(direction);
    if (DisplayComponent* display = caster.Get<DisplayComponent>()) display->SetAimBoneAt(direction);
}

}  // namespace

void BulletFactory::Init() {
    const Ptr<DataAsset> asset = ResFacade::LoadDataAssetByPath("DataAsset/BulletCurveData.asset");
    // If the asset isn't a BulletCurveData, g_Curves is left as it was; while it is empty, each
    // curve evaluates to 0 and homing bullets don't swing aside.
    if (const auto data = asset.As<BulletCurveData>()) g_Curves = data->BulletCurve;
}

float BulletFactory::EvaluateBulletCurve(int index, float percent) {
    // A negative index turns into a huge unsigned number, so this one comparison rejects -1 as
    // well as an index past the end.
    return std::size_t(index) < g_Curves.size() ? g_Curves[std::size_t(index)].Evaluate(percent) : 0;
}

Ptr<XBullet> BulletFactory::CreateBulletByBulltNotify(const api::scene::CreateBulletNotify& notify) {
    return createBullet(notify.bullet_id(), notify.add_show_id(), notify.start_id(), notify.start_x(),
                        notify.start_y(), notify.target_id(), notify.target_x(), notify.target_y(),
                        notify.speed(), {1, 1, 1}, notify.buff_id());
}

Ptr<XBullet> BulletFactory::CreateBulletByAddShowNotify(const api::scene::SkillAddShowNotify& notify) {
    const float length = notify.warning_length();
    // A warning without a width is as wide as it is long: length 6 and width 0 give the scale (6,
    // 1, 6), width 2 gives (2, 1, 6).
    const float width = notify.warning_width() > 0 ? notify.warning_width() : length;
    // Id 0 leaves the bullet out of the manager's lookup, so RemoveBullet can't reach it.
    return createBullet(0, notify.add_show_id(), notify.source_id(), notify.start_x(), notify.start_y(),
                        notify.target_id(), notify.target_x(), notify.target_y(), 0, {width, 1, length}, 0);
}

Ptr<XBullet> BulletFactory::createBullet(std::uint64_t bulletId, int addShowId, EntityId casterId,
                                         float startX, float startY, EntityId targetId, float targetX,
                                         float targetY, float speed, Vector3 scale, std::uint64_t buffId) {
    // Those of a message are; scripts also call this with their own.
    for (const float number : {startX, startY, targetX, targetY, speed, scale.x, scale.y, scale.z})
        if (!std::isfinite(number)) throw Error("A bullet has a number that is not finite");
    GameEntity* caster = casterId ? Entities().GetEntity(casterId) : nullptr;
    GameEntity* target = targetId ? Entities().GetEntity(targetId) : nullptr;
    // Checked before the row is looked up, so a hidden caster causes neither a shake nor an error
    // over a missing row. A caster that isn't found doesn't stop the show.
    if (caster && !ShowsEffects(*caster)) return nullptr;

    const SkillAddShowCVO& row =
        Need(GetTable<SkillAddShowCTable>().getByID(addShowId), "the add-show's row");
    // Comes before the test of EffectName, so that a row without an effect can still shake the
    // screen.
    if (Entities().IsMaster(casterId)) BattleEffect::ShakeScreen(row.ShakeScreen);
    if (TableUtil::isEmptyString(row.EffectName)) return nullptr;

    // The message's second coordinate is z, as the ground lies flat at y 0: start (3, 4) becomes
    // (3, 0, 4).
    const Shot shot{row,   casterId, caster, target, {startX, 0, startY}, {targetX, 0, targetY},
                    speed, scale,    buffId};
    // A target in view is faced where it is displayed now, which may differ from the point in the
    // message.
    if (caster && row.orientationFollow) Face(*caster, target ? target->GetDisplayPosition() : shot.end);
    const Ptr<XBullet> bullet = MakeByType(shot);
    // Warnings, unknown types and makers that lack their caster or target end here.
    if (!bullet) return nullptr;
    bullet->BulletId = bulletId;
    if (row.effectZoomRatio > 0) bullet->SetScale(row.effectZoomRatio);
    BulletManager::AddBullet(bulletId, bullet);
    return bullet;
}

Ptr<ElementBullet> BulletFactory::CreateElementBullet(GameEntity& caster, Vector3 bornOffset,
                                                      const std::string& effectName,
                                                      const std::string& disappearName) {
    // It isn't added to BulletManager, which therefore neither ticks nor clears it.
    return ElementBullet::New(&caster, bornOffset, effectName, disappearName, caster.GetId());
}

HALCYON_DESCRIBE(BulletCurveData) {
    type.Setting("BulletCurve", &BulletCurveData::BulletCurve);
}

HALCYON_DESCRIBE(BulletFactory) {
    type.Method("Init", &Init)
        .Method("CreateBulletByBulltNotify", &CreateBulletByBulltNotify)
        .Method("CreateBulletByAddShowNotify", &CreateBulletByAddShowNotify)
        .Method("createBullet", &createBullet)
        .Method("CreateElementBullet", &CreateElementBullet)
        .Method("EvaluateBulletCurve", &EvaluateBulletCurve);
}

}  // namespace halcyon
