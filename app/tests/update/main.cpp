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
#include "engine/core/Text.h"
#include "engine/input/Input.h"
#include "engine/platform/Files.h"
#include "engine/render/Camera.h"
#include "engine/render/GpuDevice.h"
#include "engine/render/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "sample/server/UpdateServer.h"
#include "sample/server/listener/KeyPair.h"
#include "ui/window/XUIManager.h"

// The whole way of a player whose client is not up to date: a question, a download that breaks in the middle,
// the title screen. The real client runs against a server that plays the account service and the content
// network.
//
//     halcyon_update CONTENT SETTINGS WORK     leaves pictures of its steps in WORK
namespace halcyon {
namespace {

class Player {
public:
    Player(const std::string& content, const std::string& settings, const std::string& work)
        : m_Content(content), m_Work(work) {
        std::filesystem::remove_all(work);
        Files::MakeFolder(work);
        Json own = Json::Parse(Files::Read(settings), settings);
        FillServer();
        const KeyPair keys;
        m_Server.Publish("BundleList.txt", SignList(m_Server.ReadList(), "7", keys.privateKey));
        m_Server.AddSettings(own);
        own["BundleListKey"] = keys.publicKey;
        Files::Write(work + "/settings.json", own.Write());
    }

    int Play() {
        Options options;
        options.offscreen = true;
        options.step = 0.02;
        options.content = m_Content;
        options.data = m_Work + "/data";
        options.settings = m_Work + "/settings.json";
        const ErrorWatch watch;
        const int code = Client(options).Run([this] {
            m_Server.KeepInStep();
            Step();
        });
        const std::vector<std::string> errors = watch.GetErrors();
        if (errors.size() != 1 || errors[0].find(".bundle Load Failed:") == std::string::npos)
            throw Error("The broken download is to be the only error:\n" + Text::Join(errors, "\n"));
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
        const auto added = m_Server.Add("a_harbour.bundle", std::string(6 << 20, 'h'), 99);
        // It comes to a halt behind its middle; once we have looked, the line breaks.
        m_Server.Interrupt("/a/" + added->bundleFileName, 4 << 20,
                           [this](int) { m_HasSeenProgress.wait(false); });
    }

    void Step() {
        switch (m_Step) {
            case 0:
                if (!UI_UpdateTip::IsShowing()) break;
                Shoot("question");
                Tap("UI_UpdateTip/Panel/Buttons/Confirm");
                return Next();
            case 1:
                if (UI_UpdateTip::IsShowing() || Clock::RealTime() < m_Since + 1.5) break;
                Shoot("progress");
                m_HasSeenProgress = true;
                m_HasSeenProgress.notify_all();
                return Next();
            case 2:
                if (!XUIManager::IsWindowOpened("UI_LoginIn") || Clock::RealTime() < m_Since + 1) break;
                Shoot("title");
                return Application::Quit(0);
        }
        if (Clock::RealTime() < m_Since + 60) return;
        std::fprintf(stderr, "The client waits for ever in step %d\n", m_Step);
        Shoot("stuck");
        m_HasSeenProgress = true;
        m_HasSeenProgress.notify_all();
        Application::Quit(1);
    }
    void Next() {
        ++m_Step;
        m_Since = Clock::RealTime();
    }

    static void Tap(const char* path) {
        const RectTransform& rect = *SceneObject::Find(path)->GetTransform()->AsRect();
        const Vector3 middle = rect.TransformPoint(rect.GetRect().Center());
        const auto canvas = rect.GetObject()->GetComponentInParent<Canvas>();
        const Vector2 point = canvas->GetCamera()->WorldToScreenPoint(middle).XY();
        Input::Press(0, point);
        Input::Release(0, point);
    }
    void Shoot(const std::string& name) const {
        const Picture picture =
            GpuDevice::Current()->Read(GpuTarget::Screen, {0, 0, Screen::Width(), Screen::Height()});
        Files::Write(m_Work + "/" + name + ".png", EncodePng(picture, false));
    }

    const std::string m_Content, m_Work;
    std::atomic<bool> m_HasSeenProgress = false;
    practice::UpdateServer m_Server{practice::PracticeServer::Ticks::ByOwner};
    int m_Step = 0;
    double m_Since = 0;
};

}  // namespace
}  // namespace halcyon

int main(int count, char** arguments) {
    using namespace halcyon;
    if (count != 4) return std::fprintf(stderr, "halcyon_update CONTENT SETTINGS WORK\n"), 1;
    try {
        return Player(arguments[1], arguments[2], arguments[3]).Play();
    } catch (const std::exception& error) {
        return std::fprintf(stderr, "%s\n", error.what()), 1;
    }
}
