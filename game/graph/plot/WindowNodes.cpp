/*
 * Shows the player a story's dialogue, choices, click targets and speech bubbles, and clears the
 * screen for them. A node that waits for the player returns from `OnStart` without completing; a
 * callback from its window, its button or a tap completes it later. Nodes that wait on a window
 * name it in `GetWindow`, so that the base class can close it when the node is stopped.
 * `UISwitchNode` completes at once, and its changes stay until the plot ends. `BubbleNode` has no
 * window and takes back its bubble and its tap listener itself.
 */
#include "config/ConfigFacade.h"
#include "config/NamedResources.h"
#include "config/catalogue/SceneTables.h"
#include "engine/core/Text.h"
#include "engine/events/Gestures.h"
#include "engine/object/ClassBuilder.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "framework/data/XDataList.h"
#include "framework/log/XLogger.h"
#include "framework/pointer/XUIEventListener.h"
#include "game/graph/plot/PlotModule.h"
#include "game/graph/plot/PlotNode.h"
#include "game/play/parts/PlotStateComponent.h"
#include "game/play/presentation/headup/DialogBubbleComponent.h"
#include "game/play/world/EntityModule.h"
#include "game/play/world/GameInputManager.h"
#include "scripted/LuaScriptManager.h"
#include "ui/localization/LangFacade.h"
#include "ui/window/XUIManager.h"

namespace halcyon {

// The nodes of a story that talk to the player.

namespace {

// Packs named values into a new script table, the form in which a window here receives its
// parameters.
Value MakeParam(std::initializer_list<std::pair<const char*, Value>> entries) {
    const Ptr<ScriptTable> table = LuaScriptManager::GetInstance()->NewTable();
    for (const auto& [key, value] : entries)
        table->Set(key, value);
    return table;
}

}  // namespace

class DialogueNode final : public PlotNode {
    HALCYON_CLASS(DialogueNode, PlotNode)
    static constexpr const char* kWindow = "UI_Dialogue";

    void ReadSettings() override { Require("dialogueId", m_DialogueId); }
    void OnStart() override {
        // The window ends the node through this callback. A "duration" does not, since this kind
        // leaves `OnDurationEnd` empty.
        const Callback<void()> onComplete(this, &DialogueNode::complete);
        // Opened through the module, unlike the other windows here, so that the end of the plot
        // can return to the windows closed by the jump.
        Plots().JumpWindow(kWindow, MakeParam({{"id", m_DialogueId}, {"onComplete", onComplete}}));
    }
    const char* GetWindow() const override { return kWindow; }

    int m_DialogueId = 0;
};

/// One answer of a choice.
class OptionParam final : public Counted {
    HALCYON_CLASS(OptionParam, Counted)
public:
    int state = 0;  ///< becomes the own player's plot state
    std::string content;
};

class DialogueOptionNode final : public PlotNode {
    HALCYON_CLASS(DialogueOptionNode, PlotNode)
    static constexpr const char* kWindow = "UI_PlotBranchOption";

    void ReadSettings() override {
        // The list lives as long as the node, so reading the settings again must not append to the
        // old answers.
        optionList->Clear();
        Require("optionList").childPropVOList.ForEach([this](const NodePropertyVO& stored) {
            // The fields are read by place, state first and text second, so a shorter entry is
            // refused before either is touched.
            if (stored.childPropVOList.GetCount() < 2)
                Refuse("optionList", "has an option without state and text");
            const auto option = Make<OptionParam>();
            option->state = GraphPropertyUtil::ConvertToInt(stored.childPropVOList[0].proValue);
            option->content = stored.childPropVOList[1].proValue;
            optionList->Add(option);
        });
    }
    void OnStart() override {
        const Callback<void(int)> onSelected(this, &DialogueOptionNode::OnSelected);
        // The window gets the node's own list, so the position that it reports is an index into
        // `optionList`, counted from 0.
        XUIManager::OpenWindow(kWindow, MakeParam({{"optionList", optionList}, {"onSelected", onSelected}}));
    }
    const char* GetWindow() const override { return kWindow; }

    void OnSelected(int position) {
        // A choice that arrives after the node has ended must not change the player's state.
        if (!IsPlaying()) return;
        // With three answers, 0 to 2 are accepted. For -1 or 3 the error is logged and the node
        // goes on waiting, with its window still open.
        const bool isListed = position >= 0 && position < optionList->GetSize();
        const Ptr<OptionParam> option =
            isListed ? optionList->GetItemAt(position).As<OptionParam>() : nullptr;
        if (!option) return XLogger::LogError(GetLabel() + ": there is no option " + Text::From(position));
        XUIManager::CloseWindow(kWindow);
        // Set before the node completes, so that whatever follows in the story finds the new
        // state. Without an own player in the scene the state is dropped, but the story goes on.
        if (PlotStateComponent* state = FindPlotState(FindActor(0))) state->SetState(option->state);
        complete();
    }

    const Ptr<XUIDataList> optionList = Make<XUIDataList>();
};

/// Waits for a click on a button that it places.
class UIClickNode final : public PlotNode {
    HALCYON_CLASS(UIClickNode, PlotNode)
    static constexpr const char* kWindow = "UI_ClickNode";

    void ReadSettings() override {
        Require("position", m_Position);
        Require("icon", m_IconPath);
    }
    void OnStart() override {
        XUIManager::OpenWindow(kWindow);
        // Looked up again after opening, as the window may be missing or already closed by a
        // script that stopped the plot.
        const Ref<XUIWindow> window = XUIManager::FindWindow(kWindow);
        const Ref<RectTransform> button =
            window ? window->GetTransform()->Find("Btn_Click").As<RectTransform>() : nullptr;
        // Without a button no click could ever come, so the node finishes instead of holding up
        // the story. The error is left out when the plot was stopped while the window opened,
        // because the window is then expected to be gone.
        if (!button) {
            if (IsPlaying())
                XLogger::LogError(GetLabel() + ": there is no UI_ClickNode with a \"Btn_Click\"");
            return Finish();
        }
        if (const Ref<Image> image = button->GetObject()->GetComponent<Image>()) {
            image->SetSprite(NamedResources::LoadSpriteByName(m_IconPath));
            // Takes its size from the sprite, so it has to come after the sprite is set.
            image->SetNativeSize();
        }
        button->SetAnchoredPosition(m_Position);
        // Assigned, not added: a replay does not leave a second handler on the button.
        XUIEventListener::Get(button->GetObject())->onClick = {this, &UIClickNode::OnClick};
    }
    const char* GetWindow() const override { return kWindow; }

    void OnClick(Ref<SceneObject> button) {
        if (!IsPlaying()) return;
        // The window is told of the click while it is still open; `Finish` closes it.
        if (const Ref<XUIWindow> window = XUIManager::FindWindow(kWindow))
            window->CallEventOnClick(UIAudioType::Click, button->GetName());
        Finish();
    }
    void Finish() {
        // The base class closes the window only for a stop, or when the node completes during its
        // start, so a normal end has to do it here.
        XUIManager::CloseWindow(kWindow);
        complete();
    }

    Vector2 m_Position;
    std::string m_IconPath;
};

/// Clears the screen for a story. The plot's end undoes all of it.
class UISwitchNode final : public PlotNode {
    HALCYON_CLASS(UISwitchNode, PlotNode)

    void ReadSettings() override {
        Optional("isHideUI", m_IsHideUI);
        Optional("isHideOhterPlayer", m_IsHideOtherPlayer);
        Optional("canSkip", m_CanSkip);
        Optional("joyStickControl", m_JoyStickControl);
        Optional("openMask", m_OpenMask);
    }
    void OnStart() override {
        // The steps run from top to bottom. Closing the UI comes first, so that it cannot reach
        // the skip and mask windows opened further down. The joystick entry is inverted: its
        // setting defaults to true, and only an explicit false forbids control.
        const std::pair<bool, void (*)()> steps[] = {
            {m_IsHideUI, [] { Plots().CloseAllUI(); }},
            {m_IsHideOtherPlayer, [] { Plots().HideOtherPlayer(); }},
            {m_CanSkip, [] { XUIManager::OpenWindow(kSkipWindow); }},
            {!m_JoyStickControl, [] { Plots().ForbidJoyStickControl(); }},
            {m_OpenMask,
             [] {
                 Gestures::Get()->detectsUi = false;  // taps on the mask still turn the pages of bubbles
                 XUIManager::OpenWindow(kMaskWindow);
             }},
        };
        for (const auto& [isWanted, step] : steps)
            if (isWanted && IsPlaying()) step();  // a window's script may stop the plot
        complete();
    }

    bool m_IsHideUI = false, m_IsHideOtherPlayer = false, m_CanSkip = false, m_JoyStickControl = true,
         m_OpenMask = false;
};

/// Lasts for its duration; without one until a tap, once all of its text is written.
class BubbleNode final : public PlotNode {
    HALCYON_CLASS(BubbleNode, PlotNode)
    static constexpr int kFlowSpeed = 30;

    void ReadSettings() override {
        Require("entityId", m_EntityId);
        Require("bubbleId", m_BubbleId);
        Optional("isShowName", m_IsShowName);
    }
    void OnStart() override {
        const BubbleCVO* row = GetTable<BubbleCTable>().getByID(m_BubbleId);
        if (const GameEntity* speaker = row ? FindActor(m_EntityId) : nullptr) {
            // An id of 0 is replaced by the own player's real id, because `FindBubble` searches by
            // this field later, on a tap or a stop.
            m_EntityId = speaker->GetId();
            if (auto* bubble = FindBubble())
                bubble->ShowTextBubble(row->BubbleSource, LangFacade::GetLang(row->Dialogue), GetDuration(),
                                       m_IsShowName ? speaker->GetName() : "", !HasDuration(), kFlowSpeed);
        }
        // Reached even if the row or the speaker is missing: nothing is shown then, but the node
        // still waits for its tap or its duration.
        if (!HasDuration()) GameInputManager::GetInstance()->AddSimpleTapListener({this, &BubbleNode::OnTap});
    }
    // Nothing is hidden here, since the bubble was given the same duration when it was shown.
    void OnDurationEnd() override { complete(); }
    void OnCancel() override {
        // Mirrors the condition in `OnStart`, as only a bubble without a duration listens for
        // taps. This also runs when a stop comes during the delay, before a listener was added.
        if (!HasDuration())
            GameInputManager::GetInstance()->RemoveSimpleTapListener({this, &BubbleNode::OnTap});
        if (auto* bubble = FindBubble()) bubble->HideBubble();
    }

    DialogBubbleComponent* FindBubble() const { return FindComponent<DialogBubbleComponent>(m_EntityId); }
    void OnTap(Gesture) {
        // A tap while the text is still being written only brings out the rest. The node stays,
        // and the next tap ends it.
        if (auto* bubble = FindBubble(); bubble && bubble->IsOutput()) return bubble->ForceEndOutput();
        // Completing does not call `OnCancel`, so the listener and the bubble are given back by
        // hand first.
        OnCancel();
        complete();
    }

    EntityId m_EntityId = 0;
    int m_BubbleId = 0;
    bool m_IsShowName = false;
};

HALCYON_DESCRIBE(DialogueNode) {}
HALCYON_DESCRIBE(OptionParam) {
    type.Constructor<>().Property("state", &OptionParam::state).Property("content", &OptionParam::content);
}
HALCYON_DESCRIBE(DialogueOptionNode) {}
HALCYON_DESCRIBE(UIClickNode) {}
HALCYON_DESCRIBE(UISwitchNode) {}
HALCYON_DESCRIBE(BubbleNode) {}

}  // namespace halcyon
