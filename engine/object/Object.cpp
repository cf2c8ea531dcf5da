#include "engine/object/Object.h"

#include <algorithm>
#include <cassert>
#include <deque>
#include <set>
#include <unordered_set>
#include <vector>

#include "engine/core/Demangle.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/object/CallbackChain.h"
#include "engine/object/LiveObjects.h"
#include "engine/object/Nothing.h"
#include "engine/object/ObjectMemory.h"
#include "engine/object/Ptr.h"
#include "engine/object/Ref.h"
#include "engine/object/Type.h"
#include "engine/platform/MainThread.h"

namespace halcyon {
namespace {

// Of objects without one beside them. Never destroyed: handles in static variables may be read until the
// process ends.
struct Slots {
    std::deque<ObjectSlot> all;
    std::vector<ObjectSlot*> free;
};
Slots& AllSlots() {
    static Slots& slots = *new Slots;
    return slots;
}

std::vector<Object*>& Buried() {
    static std::vector<Object*>& buried = *new std::vector<Object*>;
    return buried;
}

int g_LastInstanceId = 0, g_LiveCount = 0;
std::unordered_set<const Object*>* g_Noted = nullptr;  // once somebody has asked for classes

}  // namespace

Object::Object(bool counted)
    : m_Slot(FindSlotBeside(this)), m_InstanceId(++g_LastInstanceId), m_Counted(counted) {
    ++g_LiveCount;
    if (g_Noted) g_Noted->insert(this);
}

Object::~Object() {
    BecomeGone();
    --g_LiveCount;
    if (g_Noted) g_Noted->erase(this);
}

int CountLiveObjects() {
    return g_LiveCount;
}

std::map<std::string, int> CountLiveObjectsByClass() {
    if (!g_Noted) g_Noted = new std::unordered_set<const Object*>;
    std::map<std::string, int> counts;
    for (const Object* object : *g_Noted)
        ++counts[Demangle(typeid(*object).name())];
    return counts;
}

int CountListeners() {
    return ChainLink::s_Count;
}

ObjectSlot* Object::TakeSlot() {
    if (m_Gone) return &g_NoObject;
    Slots& slots = AllSlots();
    if (slots.free.empty()) {
        m_Slot = &slots.all.emplace_back();
    } else {
        m_Slot = slots.free.back();
        slots.free.pop_back();
    }
    m_Slot->object = this;
    return m_Slot;
}

void Object::BecomeGone() {
    m_Gone = true;
    if (!m_Slot) return;
    m_Slot->object = nullptr;
    // A slot whose counter has run out is not used again, so that an old handle can never meet a new object.
    const bool isBeside = m_Slot + 1 == static_cast<void*>(this);
    if (++m_Slot->generation != 0 && !isBeside) AllSlots().free.push_back(m_Slot);
    m_Slot = nullptr;
}

std::string Object::ToString() const {
    return std::string(GetType().GetName());
}

#ifndef NDEBUG
void Counted::AssertMainThread() {
    assert(MainThread::IsCurrent() && "holders are counted without atomics");
}
#endif

void Graveyard::Bury(Object* object) {
    Buried().push_back(object);
}

void Graveyard::Empty() {
    // A destructor may bury more.
    while (!Buried().empty()) {
        std::vector<Object*> dead;
        dead.swap(Buried());
        for (Object* object : dead)
            delete object;
    }
}

Object& NothingAccess::MakeFor(const std::type_info& wanted) {
    for (const Type* type : Type::All())
        if (type->CanCreate())
            for (const Type* level = type; level; level = level->GetBase())
                if (level->GetClass() == wanted || level->Implements(wanted)) return *type->Create();
    ThrowUseOfNothing(wanted);
}

void NothingAccess::Prepare(Object& standIn, void* place) {
    standIn.BecomeNothing();
    standIn.BecomeGone();  // nobody can keep it
    Graveyard::Bury(&standIn);
#ifdef NDEBUG
    // Scripts come from many lines through one place of ours.
    std::string calls = ScriptStackText();
#else
    // Where nothing is inlined, `place` lies in the handle's own operator; what called that tells places
    // apart.
    std::string calls = CallStackText();
#endif
    static auto& seen = *new std::set<std::pair<void*, std::string>>;
    if (seen.emplace(place, std::move(calls)).second)
        Log::Write(LogKind::Error, "A call through a dead or empty handle of " + standIn.GetType().GetName(),
                   CallStackText());
}

void ThrowUseOfNothing(const std::type_info& wanted) {
    const auto described = std::ranges::find(Type::All(), std::type_index(wanted), &Type::GetClass);
    throw Error("Use of nothing where an object is needed: " +
                (described != Type::All().end() ? (*described)->GetName() : Demangle(wanted.name())));
}

}  // namespace halcyon
