/*
 * Follows the progress of the launch on screen until it is told to close. Show() looks the screen
 * up by its object's name and keeps it in s_Launch; from then on each Launch_Progress event moves
 * the bar and replaces the text. Close() ends that and does nothing if no screen is held.
 */
#include "app/UI_Launch.h"

#include "assets/update/VersionCheckUpdate.h"
#include "engine/core/Error.h"
#include "engine/object/ClassBuilder.h"
#include "framework/events/GlobalEventListener.h"

namespace halcyon {

void UI_Launch::Show() {
    if (!s_Launch) {
        if (const Ref<SceneObject> object = SceneObject::Find("UI_Launch"))
            s_Launch = object->GetComponent<UI_Launch>();
        if (!s_Launch) throw Error("The scene has no launch screen");
    }
    s_Launch->OpenWindow();
}
void UI_Launch::Close() {
    if (s_Launch) s_Launch->CloseWindow();
}

void UI_Launch::OpenWindow() {
    GlobalEventListener::AddListener(GlobalEventDefine::Launch_Progress, {this, &UI_Launch::OnProgress});
}
void UI_Launch::CloseWindow() {
    // The same pair of object and method as in OpenWindow() names the listener. It goes before the
    // object does, so that no later event is sent to a destroyed screen.
    GlobalEventListener::RemoveListener(GlobalEventDefine::Launch_Progress, {this, &UI_Launch::OnProgress});
    GetObject()->Destroy();
}

void UI_Launch::OnProgress(const Value& progress) {
    const ProgressVO* update = progress.As<ProgressVO>();
    // The event carries either a ProgressVO or a bare number; a bare 0.5 sets the bar half way and
    // empties the text.
    m_Slider->SetValue(update ? update->progress : progress.ToFloat());
    m_Tips->SetText(update ? update->tips : std::string());
}

HALCYON_DESCRIBE(UI_Launch) {
    type.Stored("m_Slider", &UI_Launch::m_Slider)
        .Stored("m_Tips", &UI_Launch::m_Tips)
        .Method("Show", &UI_Launch::Show)
        .Method("Close", &UI_Launch::Close)
        .Method("OpenWindow", &UI_Launch::OpenWindow)
        .Method("CloseWindow", &UI_Launch::CloseWindow);
}

}  // namespace halcyon
