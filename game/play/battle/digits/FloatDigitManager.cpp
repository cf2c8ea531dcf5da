/*
 * Shows damage, healing and state symbols as texts that fly over the canvas. A request becomes a
 * Number, is tested against the screen and waits in a queue; OnFrame lets the queues start their
 * numbers, moves the shown ones along the curves of m_Data and hands their objects back to the
 * pool. Hits of a skill that adds up also feed a total, which lives in the owner's queue beside
 * the ordinary numbers. All of it hangs on m_Root, which Init sets only when both the HUD and the
 * data are there; without it, requests are dropped.
 */
#include "game/play/battle/digits/FloatDigitManager.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "assets/facade/ResFacade.h"
#include "assets/facade/SimplePools.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/object/ClassBuilder.h"
#include "engine/render/Camera.h"
#include "engine/ui/TextGraphic.h"
#include "framework/math/CoordinateUtil.h"
#include "framework/transform/GameView.h"
#include "game/play/battle/SkillRows.h"
#include "game/play/presentation/DisplayComponent.h"
#include "ui/hud/UIRoot.h"

namespace halcyon {
namespace {

constexpr const char* kTemplate = "UI/FloatDigit/UIFloatDigitText.prefab";
// Both in seconds: the most that one frame may count, and the least time between two starts in a
// queue.
constexpr float kLongestStep = 0.05f, kPause = 0.01f;
constexpr Vector2 kJump{350, 200};  // on the canvas, where the curves are 1
constexpr Vector3 kBesideFeet(0.5f, 0, 0), kNextLine(0, 0, -0.6f);

Vector3 GetBoneOffset(const GameEntity& entity, BoneEnum bone) {
    DisplayComponent* display = entity.Get<DisplayComponent>();
    return display ? display->GetBonePosition(bone, true) : Vector3();
}

Ref<Transform> AddContainer(const char* name, Ref<Transform> parent) {
    const Ref<Transform> container = SceneObject::New(name, TypeOf<RectTransform>())->GetTransform();
    container->GetObject()->SetLayer(parent->GetObject()->GetLayer());
    container->SetParent(parent, false);
    return container;
}

Ref<TextGraphic> FindText(const Transform& number, const char* name) {
    const Ref<Transform> part = number.Find(name);
    return part ? part->GetComponent<TextGraphic>() : nullptr;
}

}  // namespace

FloatDigitManager::FloatDigitManager() = default;
FloatDigitManager::~FloatDigitManager() = default;

// Leaving early keeps m_Root empty, and Enqueue then refuses every number.
void FloatDigitManager::Init() {
    const Ref<UIRoot> hud = UIRoot::GetInstance();
    if (!hud || !hud->m_FloatDigitContainer) return;
    const Ref<Transform> root = hud->m_FloatDigitContainer;
    m_Data = ResFacade::LoadDataAssetByPath("DataAsset/FloatDigitData.asset").As<FloatDigitData>();
    if (!m_Data) return;
    m_Root = root->GetComponent<Canvas>();
    m_NormalContainer = AddContainer("normal", root);
    // Made after the normal container, so as the later sibling it is drawn above it.
    m_TopContainer = AddContainer("priority", root);
    m_Pool = Make<SimplePool>(kTemplate, m_NormalContainer);
    ResFacade::LoadPrefabAsyncByPath(kTemplate,
                                     {});  // or the first blow would wait for the picture of the digits
}

void FloatDigitManager::OnDestroyed() {
    // Init may have left before it made them.
    for (const Ref<Transform>& container : {m_NormalContainer, m_TopContainer})
        if (container) container->GetObject()->Destroy();
}

// ---- Coming ----

void FloatDigitManager::ShowDamage(std::int64_t damage, Vector3 position, FloatDigitType type,
                                   std::uint64_t queueId, GameEntity* owner, GameEntity* attacker,
                                   int skillId, std::int64_t skillSeq) {
    if (type == FloatDigitType::Exp) throw Error("ShowDamage: numbers of the kind Exp have no digits");
    Number number;
    number.damage = damage;
    number.skillSeq = skillSeq;
    number.type = type;
    number.owner = owner;
    number.start = position;
    // A hit that was dropped off the screen does not count toward the total either. Enqueue also
    // fills in the owner's position and the drift, which the total copies from the number.
    if (!Enqueue(number, queueId, attacker) || !owner || skillId < 1) return;
    // The row gives milliseconds: 1500 keeps the total for 1.5 s after its latest hit.
    if (const SkillCVO* skill = FindSkill(skillId); skill && skill->DamageIsAdd)
        AddToTotal(number, *owner, float(skill->DamageAddInterval) / 1000);
}

void FloatDigitManager::ShowSpecialState(FloatSpecialType type, Vector3 position, std::uint64_t queueId,
                                         GameEntity* owner, GameEntity* attacker) {
    Number symbol;
    symbol.type = FloatDigitType::Special;
    symbol.special = type;
    symbol.owner = owner;
    symbol.start = position;
    Enqueue(symbol, queueId, attacker);
}

void FloatDigitManager::ShowGain(std::int64_t amount, FloatDigitType type, GameEntity& owner,
                                 GameEntity* giver) {
    // Up to half a unit along z, so that several gains do not cover each other. The skill id of 0
    // below keeps gains out of the totals.
    const Vector3 scatter(0, 0, Random::Shared().Float(0, 0.5f));
    ShowDamage(amount, GetOverHead(owner) + scatter, type, owner.GetId(), &owner, giver, 0, 0);
}

Vector3 FloatDigitManager::GetOverHead(const GameEntity& owner) {
    return GetBoneOffset(owner, BoneEnum::OverHead_Static);
}

bool FloatDigitManager::Enqueue(Number& number, std::uint64_t queueId, GameEntity* attacker) {
    if (!m_Root) return false;
    // Without an owner this stays zero, and the start is a place in the world.
    if (number.owner) number.ownerPosition = DisplayComponent::Locate(*number.owner.Get());
    const Vector3 anchor = WorldToCanvasPosition(number.ownerPosition + number.start);
    const Vector2 reach = m_Root->GetSize() / 2;
    // On a canvas of 1920 by 1080, x may reach 960 and y 540 to either side of the centre. A
    // negative depth is behind the camera, or means that there is no camera. Asked this way round,
    // a NaN is dropped too.
    if (!(anchor.z >= 0 && std::abs(anchor.x) <= reach.x && std::abs(anchor.y) <= reach.y)) return false;

    // Right if the owner stands to the right of the attacker on the canvas, so the number flies
    // away from the blow. At equal x it goes left; if either is unknown, chance decides.
    const bool driftsRight = number.owner && attacker
                                 ? WorldToCanvasPosition(number.ownerPosition).x >
                                       WorldToCanvasPosition(DisplayComponent::Locate(*attacker)).x
                                 : Random::Shared().Float(0, 1) > 0.5f;
    number.drift = driftsRight ? 1 : -1;
    number.totalTime = m_Data->Duration;
    GetQueue(queueId).waiting.push_back(number);
    return true;
}

FloatDigitManager::Queue& FloatDigitManager::GetQueue(std::uint64_t id) {
    // Puts a spare map node back under the new id, which saves allocating the node and its two
    // vectors. The id must not be in the map yet: the insert would fail, and the node would be
    // lost with the pop.
    if (!m_SpareQueues.empty() && !m_Queues.contains(id)) {
        m_SpareQueues.back().key() = id;
        m_Queues.insert(std::move(m_SpareQueues.back()));
        m_SpareQueues.pop_back();
    }
    return m_Queues[id];
}

void FloatDigitManager::AddToTotal(const Number& hit, GameEntity& owner, float seconds) {
    Queue& queue = GetQueue(owner.GetId());
    // Looks through shown and waiting numbers alike, since a total may get its next hit before it
    // has started. Ordinary numbers have line -1 and are passed over.
    const auto find = [&](const auto& isIt) -> Number* {
        for (std::vector<Number>* numbers : {&queue.shown, &queue.waiting})
            for (Number& number : *numbers)
                if (number.totalLine >= 0 && isIt(number)) return &number;
        return nullptr;
    };
    if (Number* known = find([&](const Number& total) { return total.skillSeq == hit.skillSeq; })) {
        // Added as unsigned, because there an overflow wraps, while in signed numbers it is
        // undefined.
        known->damage = std::int64_t(std::uint64_t(known->damage) + std::uint64_t(hit.damage));
        // Each hit starts the time anew: with 1.5 s, hits at 0 and 1 s keep the total until 2.5 s.
        // A total still waiting has no text yet, so Write leaves it and Start writes the sum
        // later.
        known->currentTime = 0;
        return Write(*known);
    }
    Number total = hit;
    total.totalLine = 0;
    while (find([&](const Number& other) { return other.totalLine == total.totalLine; }))
        ++total.totalLine;
    total.type = FloatDigitType::Cumulative;
    total.start = GetBoneOffset(owner, BoneEnum::Foot_Static) + kBesideFeet + kNextLine * total.totalLine;
    total.totalTime = seconds;
    // Needs no Enqueue, as the hit it was copied from has passed the screen test.
    queue.waiting.push_back(total);
}

// ---- Flying ----

void FloatDigitManager::OnFrame() {
    // After a hitch of 0.3 s the numbers move on by 0.05 s only, instead of leaping to their end.
    const float deltaTime = std::min(float(Clock::Step()), kLongestStep);
    for (auto next = m_Queues.begin(); next != m_Queues.end();) {
        // Stepped on first, because extracting the node takes its iterator out of the map.
        const auto place = next++;
        Queue& queue = place->second;
        Tick(queue, deltaTime);
        if (queue.waiting.empty() && queue.shown.empty() && queue.pause <= 0)
            m_SpareQueues.push_back(m_Queues.extract(place));
    }
}

void FloatDigitManager::Tick(Queue& queue, float deltaTime) {
    queue.pause -= deltaTime;
    // At most one start per call. Frames of 16 ms outlast the pause, so one starts in each; at 4
    // ms it is every third frame.
    if (queue.pause <= 0 && !queue.waiting.empty()) {
        queue.pause = kPause;
        queue.shown.push_back(queue.waiting.front());
        queue.waiting.erase(queue.waiting.begin());
        // Must work on the copy in shown, which keeps the rect and texts that Start finds.
        Start(queue.shown.back());
    }
    // A number that got no object from the pool has no rect and goes at once. The time does not
    // change between the loop and the erase, so exactly those that were ended are removed.
    const auto isOver = [](const Number& number) {
        return !number.rect || number.currentTime >= number.totalTime;
    };
    for (Number& number : queue.shown) {
        number.currentTime += deltaTime;
        isOver(number) ? End(number) : Place(number);
    }
    std::erase_if(queue.shown, isOver);
}

void FloatDigitManager::Start(Number& number) {
    const Ref<SceneObject> object = GetNodeGameObject();
    if (!object || !(number.rect = object->GetTransform()->AsRect())) return;
    AddToContainer(object, number.type != FloatDigitType::Cumulative);
    number.rect->SetAnchoredPosition3D({});  // it was parked far away
    number.text = FindText(*number.rect, "Damage");
    Write(number);
    if (const Ref<TextGraphic> burst = FindText(*number.rect, "CritBg")) {
        const bool isCritical = number.type == FloatDigitType::Critical;
        // Set either way, since a pooled object may still show the burst of an earlier number.
        // Only a critical one keeps it, for Place to fade.
        burst->GetObject()->SetActive(isCritical);
        if (isCritical) number.burst = burst;
    }
}

void FloatDigitManager::Write(const Number& number) {
    if (!number.text) return;
    number.text->SetText(number.type == FloatDigitType::Special
                             ? FloatDigitUtil::GetSpecialSymbolsString(number.special).value_or("")
                             : FloatDigitUtil::ConvertToSpriteText(number.damage, number.type));
}

void FloatDigitManager::Place(Number& number) const {
    // Curves are picked by the type's value and read over 0 to 1: 0.3 s of 1.2 reads at 0.25. A
    // type without a curve reads 0, which for scale or fade makes it invisible. Tick places only
    // numbers whose time is below their total, so the divisor is above 0.
    const auto read = [&](const std::vector<Curve>& curves) {
        const auto index = std::size_t(number.type);
        return index < curves.size() ? curves[index].Evaluate(number.currentTime / number.totalTime) : 0;
    };
    // When the owner has gone, the number flies on from where it was last seen.
    if (number.owner) number.ownerPosition = DisplayComponent::Locate(*number.owner.Get());
    // Drift mirrors only x: curve values of 0.5 and 0.5 with a drift of -1 shift it by -175 and
    // 100 on the canvas.
    const Vector2 jump{read(m_Data->JumpXCurve) * number.drift, read(m_Data->JumpYCurve)};
    number.rect->SetAnchoredPosition(WorldToCanvasPosition(number.ownerPosition + number.start).XY() +
                                     jump * kJump);
    number.rect->SetLocalScale(Vector3(1, 1, 1) * read(m_Data->JumpScaleCurve));
    const Color faded{1, 1, 1, read(m_Data->JumpFadeCurve)};
    if (number.text) number.text->SetColor(faded);
    if (number.burst) number.burst->SetColor(faded);
}

// ---- Going ----

void FloatDigitManager::End(const Number& number) {
    if (number.rect) ReleaseNodeGameObject(number.rect->GetObject());
}

void FloatDigitManager::ClearQueue(std::uint64_t queueId) {
    // The emptied queue stays in the map until OnFrame sets it aside.
    if (const auto found = m_Queues.find(queueId); found != m_Queues.end()) found->second.waiting.clear();
}

void FloatDigitManager::Clear() {
    // The map is emptied first, and the old queues live until the loop is through, so each shown
    // object can still go back to the pool.
    for (const auto& [id, queue] : std::exchange(m_Queues, {}))
        for (const Number& number : queue.shown)
            End(number);
}

// ---- The canvas ----

Vector3 FloatDigitManager::WorldToCanvasPosition(Vector3 position) const {
    const Ref<Camera> camera = GameView::GetWorldCamera();
    // The depth of -1 counts as behind the camera, so Enqueue drops the number.
    return camera && m_Root ? CoordinateUtil::WorldToCanvasPosition(camera, position, m_Root)
                            : Vector3(0, 0, -1);
}

Ref<SceneObject> FloatDigitManager::GetNodeGameObject() {
    // Empty if Init made no pool; Start then leaves the number without a rect.
    return m_Pool ? m_Pool->GetGameObject() : nullptr;
}

void FloatDigitManager::ReleaseNodeGameObject(Ref<SceneObject> object) {
    if (m_Pool) m_Pool->Release(object);
}

void FloatDigitManager::AddToContainer(Ref<SceneObject> object, bool isNormal) {
    // Normal ones need no move, as the pool was made with the normal container.
    if (object && !isNormal) object->GetTransform()->SetParent(m_TopContainer, false);
}

HALCYON_DESCRIBE(FloatDigitManager) {
    using Self = FloatDigitManager;
    DescribeSingleton(type)
        .Method("ShowDamage", &Self::ShowDamage, nullptr, nullptr, 0, 0)
        .Method("ShowSpecialState", &Self::ShowSpecialState, nullptr, nullptr)
        .Method("ShowExp", &Self::ShowExp, nullptr)
        .Method("ClearQueue", &Self::ClearQueue)
        .Method("Clear", &Self::Clear)
        .Method("WorldToCanvasPosition", &Self::WorldToCanvasPosition)
        .Method("GetNodeGameObject", &Self::GetNodeGameObject)
        .Method("ReleaseNodeGameObject", &Self::ReleaseNodeGameObject)
        .Method("AddToContainer", &Self::AddToContainer);
}

}  // namespace halcyon
