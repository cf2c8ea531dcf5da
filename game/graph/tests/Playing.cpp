#include "engine/events/Gestures.h"
#include "engine/platform/Files.h"
#include "game/graph/model/GraphNodeDefConfig.h"
#include "game/play/tests/PlayTest.h"

namespace halcyon::test {
namespace {

/// Writes the definition file of the stories' family, with a new time.
void Define(const std::string& text) {
    static auto time = std::filesystem::file_time_type::clock::now();
    const std::filesystem::path path = EditorNodeGraphList::GetNodeGraphConfig("tlgraph")->nodeConfigFilePath;
    Files::MakeFolder(path.parent_path());
    Files::Write(path, text);
    std::filesystem::last_write_time(path, time += std::chrono::seconds(1));
}

/// Scripts find `plots` and the `runtime` of their graphs, `Graphs` (app/tests/support/Graphs.lua) to write
/// some, and `define` for the file that declares the kinds of nodes.
class GraphTest : public PlayTest {
protected:
    void SetUp() override {
        PlayTest::SetUp();
        Folders folders = Folders::Get();
        folders.applicationData = folders.persistentData;
        Folders::Set(folders);
        Scripts().SetGlobal("define", Callback(&Define));
        Scripts().SetGlobal("detectsUi", Callback([] { return Gestures::Get()->detectsUi; }));
        const std::string graphs = HALCYON_SOURCE "/app/tests/support/Graphs.lua";
        Scripts().SetGlobal("Graphs", Scripts().Run(Files::Read(graphs), graphs));
        Run("plots, runtime = modules:GetModule('PlotModule'), GraphFacade.timelineGraph");
    }
    void TearDown() override {
        Run("plots:StopPlot(false) runtime:SetNodeStartCallback(nil) plots = nil");
        PlayTest::TearDown();
    }
};

HALCYON_LUA_FIXTURE(GraphTest);

}  // namespace
}  // namespace halcyon::test
