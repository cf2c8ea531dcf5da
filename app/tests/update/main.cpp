/*
 * Plays one update from the first question to the title screen and takes a picture at each stop.
 * Player's constructor fills the server and writes settings with a fresh key; Play then runs the
 * client, which calls back into KeepInStep and Step. Step waits until a question is drawn, sets up
 * the next failure from kQuestions and taps the button. Two atomic flags link the server's halted
 * download with Step. The run counts as good only if all questions came up, and an error outside
 * kExpectedErrors makes Play throw.
 */
#include <algorithm>
#include <atomic>
#include <cstdio>
#include <filesystem>

#include "app/Client.h"
#include "assets/ListSignature.h"
#include "assets/XBundleUtils.h"
#include "assets/update/UI_UpdateTip.h"
#include "engine/app/Application.h"
#include "engine/asset/Assets.h"
#include "engine/asset/TextAsset.h"
#include "engine/core/Clock.h"
#include "engine/core/Error.h"
#include "engine/core/ErrorWatch.h"
#include "engine/core/Json.h"
#include "engine/input/Input.h"
#include "engine/platform/Files.h"
#include "engine/platform/tests/FullDisk.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "sample/server/UpdateServer.h"
#include "sample/server/listener/KeyPair.h"
#include "ui/window/XUIManager.h"

// The whole way of a player whose client is not up to date: a question, whatever can go wrong, each time with
// a "Retry", and the title screen. The real client runs against a server that plays the account service and
// the content network.
//
//     halcyon_update CONTENT SETTINGS WORK     leaves pictures of its steps in WORK
namespace halcyon {
namespace {

class Player {
public:
    Player(const std::string& content, const std::string& settings, const std::string& work)
        : m_Content(content), m_Work(work) {
        // Everything in WORK is deleted, so that no download of an earlier run is left. SETTINGS
        // is read after this and must lie elsewhere.
        std::filesystem::remove_all(work);
        Files::MakeFolder(work);
        Json own = Json::Parse(Files::Read(settings), settings);
        FillServer();
        // The private half signs the list for version "7" and the public half goes into the
        // client's settings. Both are needed from the same pair, or the client would refuse the
        // list.
        const KeyPair keys;
        // Comes after FillServer, because the signature covers the lines of all bundles added
        // there.
        m_Server.Publish("BundleList.txt", SignList(m_Server.ReadList(), "7", keys.privateKey));
        m_Server.AddSettings(own);
        own["BundleListKey"] = keys.publicKey;
        Files::Write(work + "/settings.json", own.Write());
        // Stands until LoseLists puts back m_Configuration, which took the server's own value
        // before this body ran. It leads to the first question, "version".
        m_Server.configuration = "5";
    }

    int Play() {
        Options options;
        options.offscreen = true;
        options.step = 0.02;
        options.content = m_Content;
        options.data = m_Work + "/data";
        options.settings = m_Work + "/settings.json";
        // Made before the client, so that errors of its start are collected too.
        const ErrorWatch watch;
        const int code = Client(options).Run([this] {
            m_Server.KeepInStep();
            Step();
        });
        // Judged after the run: one unexpected error fails it even if the title screen was
        // reached.
        for (const std::string& error : watch.GetErrors())
            if (std::ranges::none_of(kExpectedErrors,
                                     [&](const char* text) { return error.find(text) != error.npos; }))
                throw Error("This was not to fail: " + error);
        return code;
    }

private:
    /// The server has all that was shipped, and one large bundle more.
    void FillServer() {
        const std::string folder = m_Content + "/sorrel_bundle/releasebundle/";
        Assets::OpenBuiltIn(m_Content + "/../halcyon.builtin");
        const auto list = Assets::LoadBuiltIn<TextAsset>("BundleList");
        for (const auto& [name, bundle] : XBundleUtils::toBundleDict(list->GetBytes()))
            m_Server.Add(name, Files::Read(folder + XBundleUtils::GetBundleFileName(*bundle)),
                         bundle->buildCode);
        // 6 MiB under a name of its own. The file name is kept because the later failures aim at
        // this one download.
        m_Harbour = m_Server.Add("a_harbour.bundle", std::string(6 << 20, 'h'), 99)->bundleFileName;
    }

    // ---- What goes wrong ----

    void LoseLists() {
        // The version can be read again, so the client gets as far as the list, which is then gone
        // from both mirrors.
        m_Server.configuration = m_Configuration;
        for (const char* mirror : {"/a", "/b"})
            m_Server.Replace(mirror + std::string("/BundleList.txt"), std::nullopt);
    }
    void FillTheDisk() { FillDisk(m_Work + "/data/Bundle/" + m_Harbour); }
    /// The first one comes to a halt behind its middle; once we have looked, the line breaks.
    void BreakConnections() {
        // Halts after 4 of the 6 MiB. The callback blocks its thread until StopWaiting, so it must
        // not run on the thread that calls Step.
        m_Server.Interrupt("/a/" + m_Harbour, 4 << 20, [this](int) {
            m_HasHalted = true;
            m_HasSeenProgress.wait(false);
        });
        // The second mirror breaks off at byte 0, so the client can't finish the file there.
        m_Server.Interrupt("/b/" + m_Harbour, 0);
    }
    void DamageCopies() {
        for (const char* mirror : {"/a/", "/b/"})
            m_Server.Replace(mirror + m_Harbour, "damaged");
    }
    // Nothing to do: Step has already called Restore.
    void Mend() {}

    /// The questions in their order, and what happens before the player answers.
    static constexpr struct {
        // What a row does before the answer brings up the question of the next row. LoseLists, run
        // at "version", leads to "list"; Mend, run at "list", lets the client go on to "update".
        const char* name;
        void (Player::*next)();
    } kQuestions[] = {{"version", &Player::LoseLists},       {"list", &Player::Mend},
                      {"update", &Player::FillTheDisk},      {"disk", &Player::BreakConnections},
                      {"connection", &Player::DamageCopies}, {"content", &Player::Mend}};
    // Pieces of messages; an error is expected if it contains one of them.
    static constexpr const char* kExpectedErrors[] = {"tells no version: ", " 开始重连...",
                                                      "VersionCheckError",  "BundleList.txt:404",
                                                      " Load Failed:",      "MD5校验失败"};

    // ---- The player ----

    void Step() {
        constexpr int kFramesToLook = 3;  // it is laid out and drawn first
        // Counts frames in a row with a question on screen and falls back to 0 without one. As the
        // test below asks for exactly 3, a question that stays up for a fourth frame is not
        // answered twice.
        m_FramesOfQuestion = UI_UpdateTip::IsShowing() ? m_FramesOfQuestion + 1 : 0;
        const double waited = Clock::RealTime() - m_Since;
        if (m_FramesOfQuestion == kFramesToLook && m_Question < std::size(kQuestions)) {
            // Counted up at once, so from here on m_Question is the number of questions answered.
            const auto& [name, next] = kQuestions[m_Question++];
            Shoot(name);
            // The order matters: the last failure is undone, the next one is set up, and only then
            // does the tap let the client go on and run into it.
            m_Server.Restore();
            (this->*next)();
            Tap("UI_UpdateTip/Panel/Buttons/Confirm");
            m_Since = Clock::RealTime();
        } else if (m_HasHalted && !m_HasSeenProgress && waited > 3) {
            // The download stands still at this point, so the picture shows a bar that is partly
            // filled. Only then may the line break.
            Shoot("progress");
            StopWaiting();
        } else if (XUIManager::IsWindowOpened("UI_LoginIn") && waited > 3) {
            Shoot("title");
            // Reaching the title with fewer than six answers means that some failure went by
            // without a question, which gives code 1.
            Application::Quit(m_Question == std::size(kQuestions) ? 0 : 1);
        } else if (waited > 60) {
            std::fprintf(stderr, "The client waits for ever after question %zu\n", m_Question);
            Shoot("stuck");
            // A download may still hang in the server's callback, and its thread would wait for
            // ever.
            StopWaiting();
            Application::Quit(1);
        }
    }
    void StopWaiting() {
        // Stored before the notification, since a woken waiter looks at the value again and would
        // go back to sleep on false.
        m_HasSeenProgress = true;
        m_HasSeenProgress.notify_all();
    }

    static void Tap(const char* path) {
        const RectTransform& rect = *SceneObject::Find(path)->GetTransform()->AsRect();
        // From the button's own space to the world, then through the canvas's camera to the
        // screen, where input is given.
        const Vector3 middle = rect.TransformPoint(rect.GetRect().Center());
        const auto canvas = rect.GetObject()->GetComponentInParent<Canvas>();
        const Vector2 point = canvas->GetCamera()->WorldToScreenPoint(middle).XY();
        Input::Press(0, point);
        Input::Release(0, point);
    }
    void Shoot(const std::string& name) const {
        Files::Write(m_Work + "/" + name + ".png", EncodePng(Screen::Capture(), false));
    }

    const std::string m_Content, m_Work;
    // Atomic, as the server's callback and Step touch them from different threads.
    std::atomic<bool> m_HasHalted = false, m_HasSeenProgress = false;
    practice::UpdateServer m_Server{practice::PracticeServer::Ticks::ByOwner};
    // Must stay below m_Server: members are initialized in the order of their declaration, and
    // this one copies from it.
    const std::string m_Configuration = m_Server.configuration;
    std::string m_Harbour;  // the new bundle's file
    std::size_t m_Question = 0;
    int m_FramesOfQuestion = 0;
    double m_Since = 0;  // the last answer
};

}  // namespace
}  // namespace halcyon

int main(int count, char** arguments) {
    using namespace halcyon;
    // The program's name and three arguments.
    if (count != 4) return std::fprintf(stderr, "halcyon_update CONTENT SETTINGS WORK\n"), 1;
    try {
        return Player(arguments[1], arguments[2], arguments[3]).Play();
    } catch (const std::exception& error) {
        return std::fprintf(stderr, "%s\n", error.what()), 1;
    }
}
