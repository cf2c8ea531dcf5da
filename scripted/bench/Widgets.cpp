/*
 * Measures how long 1000 widgets take to pass a number to a script hook that does nothing, which
 * leaves mainly the cost of the way from C++ into Lua. The widgets get their scripts from
 * EmptyScripts while they are instantiated, before the timed loop starts.
 */
#include <benchmark/benchmark.h>

#include "engine/asset/tests/TestContent.h"
#include "engine/scene/ObjectTemplate.h"
#include "lua/ScriptState.h"
#include "scripted/windows/XLuaComponent.h"
#include "ui/resource/XUIResource.h"

namespace halcyon {
namespace {

/// Widgets whose scripts have one hook, which does nothing.
class EmptyScripts final : public XUIResource {
public:
    // Only a reference is kept, so the script state must outlive this object.
    explicit EmptyScripts(ScriptState& scripts) : m_Scripts(scripts) {}
    Ptr<ScriptTable> NewUIComScript(const std::string&) override {
        // The chunk runs anew at each call, so no two widgets share a table.
        return FromValue<Ptr<ScriptTable>>(
            m_Scripts.Run("return {OnSetData = function(self, data) end}", "cell"));
    }

private:
    ScriptState& m_Scripts;
};

void SetDataOn1000ScriptWidgets(benchmark::State& state) {
    ScriptState scripts;
    XUIResource::SetInstance(Make<EmptyScripts>(scripts));
    const Ptr<Bundle> bundle = OpenTestFiles(
        {{"Cell.prefab",
          R"({"name": "Cell", "components": [{"class": "XLuaComponent", "luaClassName": "Cell"}]})"}});
    std::vector<Ref<XLuaComponent>> cells;
    for (int i = 0; i < 1000; ++i)
        cells.push_back(
            bundle->Load<ObjectTemplate>("Cell.prefab")->Instantiate()->GetComponent<XLuaComponent>());
    // One iteration is 1000 calls, so the reported time is for all widgets together.
    for (auto _ : state)
        for (const Ref<XLuaComponent>& cell : cells)
            cell->SetData(5);
    World::Clear();
    XUIResource::SetInstance(nullptr);
    bundle->Unload(true);
}
BENCHMARK(SetDataOn1000ScriptWidgets)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace halcyon
