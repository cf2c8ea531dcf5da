#include "framework/containers/ObjectPool.h"

#include "engine/core/Error.h"
#include "engine/object/ClassBuilder.h"
#include "framework/log/XLogger.h"

namespace halcyon {

// ---- One pool ---------------------------------------------------------------------------------------------

Value ObjectPool::Get(const std::function<Value()>& create) {
    Value element;
    if (m_Idle.empty()) {
        element = create();
        ++m_CountAll;
    } else {
        element = std::move(m_Idle.back());
        m_Idle.pop_back();
    }
    m_OnGet(element);
    return element;
}

void ObjectPool::Release(const Value& element) {
    if (!element) return Log::Error("element is null");
    const bool hasIdentity = element.GetKind() >= Value::Kind::Object;
    if (hasIdentity && !m_Idle.empty() && m_Idle.back() == element)
        return Log::Error("Internal error. Trying to destroy object that is already released to pool.");
    m_OnRelease(element);
    m_Idle.push_back(element);
}

/// What a script's pool holds are tables.
static void GetTable(ObjectPool& pool, ScriptStack& stack) {
    stack.PushValue(pool.Get([&] {
        stack.PushNewTable(0, 0);
        const Value table = stack.ReadValue(stack.GetCount() - 1);
        stack.Pop();
        return table;
    }));
}

HALCYON_DESCRIBE(ObjectPool) {
    type.Constructor<ObjectPool::Action, ObjectPool::Action>(nullptr, nullptr)
        .Extension("Get", &GetTable)
        .Method("Release", &ObjectPool::Release)
        .Property("countAll", &ObjectPool::GetCountAll)
        .Property("countActive", &ObjectPool::GetCountActive)
        .Property("countInactive", &ObjectPool::GetCountInactive);
}

// ---- One for each class -----------------------------------------------------------------------------------

Value ObjectPoolMax::Get(const Type* type) {
    if (!type || !type->IsA(Counted::StaticType()) || !type->CanCreate())
        throw Error("No class that a pool can make");
    if (!m_Pools.Contains(type)) m_Pools.Add(type, Make<ObjectPool>(m_OnGet, m_OnRelease));
    const Ptr<ObjectPool> pool = m_Pools[type];
    return pool->Get([&] { return Value(type->Create()); });
}

void ObjectPoolMax::Release(const Value& element) {
    Object* object = element.ToObject();
    if (!object) return Log::Error("element is null");
    const Ptr<ObjectPool>* pool = m_Pools.Find(&object->GetType());
    if (!pool) return XLogger::LogError("can not find pool stack for type:" + object->GetType().GetName());
    Ptr<ObjectPool>(*pool)->Release(element);
}

int ObjectPoolMax::Sum(int (ObjectPool::*count)() const) const {
    int sum = 0;
    for (const auto& [type, pool] : m_Pools)
        sum += (pool.Get()->*count)();
    return sum;
}

HALCYON_DESCRIBE(ObjectPoolMax) {
    type.Constructor<ObjectPool::Action, ObjectPool::Action>(nullptr, nullptr)
        .Method("Get", &ObjectPoolMax::Get)
        .Method("Release", &ObjectPoolMax::Release)
        .Property("countAll", &ObjectPoolMax::GetCountAll)
        .Property("countActive", &ObjectPoolMax::GetCountActive)
        .Property("countInactive", &ObjectPoolMax::GetCountInactive)
        .Property("countType", &ObjectPoolMax::GetCountType);
}

// ---- Lists ------------------------------------------------------------------------------------------------

static ObjectPool& Lists() {
    static auto& lists =
        *new Ptr<ObjectPool>(new ObjectPool({}, [](const Value& list) { list.As<ValueList>()->Clear(); }));
    return *lists;
}

Ptr<ValueList> ListPool::Get() {
    return Lists().Get([] { return Value(Make<ValueList>()); }).As<ValueList>();
}
void ListPool::Release(const Ptr<ValueList>& list) {
    Lists().Release(list);
}

HALCYON_DESCRIBE(ListPool) {
    type.Method("Get", &ListPool::Get).Method("Release", &ListPool::Release);
}

}  // namespace halcyon
