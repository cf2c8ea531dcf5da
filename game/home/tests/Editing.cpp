/*
 * Lets Lua tests edit a home and play the server's part in saving it. A script calls request to
 * get the bytes of the edit message, and accept to report those changes as saved.
 */
#include "api/client/home.pb.h"
#include "game/home/HomeBuildModule.h"
#include "game/play/tests/PlayTest.h"

namespace halcyon::test {
namespace {

class HomeEditing : public PlayTest {
protected:
    void SetUp() override {
        PlayTest::SetUp();
        ScriptState& scripts = Scripts();
        scripts.SetGlobal("home", &Home());
        scripts.SetGlobal("request", Callback<Bytes()>([this] {
                              api::home::HomeSceneEditRequest request;
                              // The changes are kept because accept must hand back the same ones
                              // that this request carried.
                              m_Sent = Home().GetPart<HomeEditor>().WriteRequest(request);
                              return Bytes{Protocol::Write(request)};
                          }));
        scripts.SetGlobal("accept", Callback([this] { Home().GetPart<HomeEditor>().OnSaved(m_Sent); }));
        scripts.SetGlobal("readVariants", Callback<void(std::string)>([](std::string file) {
                              Home().GetPart<HomeTerrain>().ReadVariants(file);
                          }));
    }
    void TearDown() override {
        // The script drops its own reference too, before the common teardown runs.
        Run("home:Clear() home:Destroy() home = nil");
        PlayTest::TearDown();
    }
    static HomeBuildModule& Home() { return NeedModule<HomeBuildModule>(); }

private:
    HomeChanges m_Sent;
};

HALCYON_LUA_FIXTURE(HomeEditing);

}  // namespace
}  // namespace halcyon::test
