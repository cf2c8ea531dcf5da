#pragma once

#include "framework/modules/ModuleManager.h"
#include "framework/tests/ScriptTest.h"
#include "game/play/kinds/MakeEntity.h"
#include "game/play/world/EntityModule.h"

namespace halcyon::test {

/// A fresh, empty scene with the registry, the sample content and the game's own script state, but no window
/// and no line. PlayTest.lua tells what scripts have beside what ScriptTest gives. An entity that is still
/// alive when the scene has been left fails the test.
class PlayTest : public ScriptTest {
protected:
    static void SetUpTestSuite();
    static void TearDownTestSuite();
    void SetUp() override;
    void TearDown() override;

    /// Frames of the engine, with the game's ticks.
    static void Frames(int count = 1, double seconds = 0.02);
    static void FramesUntil(const Callback<bool()>& isDone);  ///< for what workers load
    static void Run(const char* script, const char* name = "test");
    static ScriptState& Scripts();

    /// Made and registered. The own player has the id 1.
    template <class Kind>
    static Kind& Spawn(EntityId id) {
        const Ptr<Kind> entity = MakeEntity<Kind>(id);
        Entities().AddEntity(*entity);
        return *entity;
    }
};

}  // namespace halcyon::test
