/*
 * Makes the links in the text beside it clickable. A click is looked up in the text with the UI
 * camera, and if it hits a link, the bound callback gets the link's id, its text and the event;
 * other clicks go unanswered.
 */
#include "engine/events/PointerEvent.h"
#include "engine/object/ClassBuilder.h"
#include "engine/render/Camera.h"
#include "engine/ui/MeshText.h"
#include "ui/window/XUIManager.h"

namespace halcyon {

/// A line of the chat, whose links can be clicked.
class UIChatItem final : public Component, public IPointerClickHandler {
    HALCYON_CLASS(UIChatItem, Component)
public:
    using WhenClicked =
        Callback<void(const std::string& linkId, const std::string& linkText, Ptr<PointerEvent> event)>;
    void BindChatItemClickCallBack(WhenClicked callback) {
        // An empty callback doesn't unbind: the one bound before stays.
        if (callback) m_WhenClicked = std::move(callback);
    }

    void OnPointerClick(PointerEvent& event) override {
        const Ref<MeshText> text = GetComponent<MeshText>();
        if (!text) return;
        const MeshText::Link link = text->FindLinkAt(event.position, XUIManager::GetUICamera().Get());
        if (link) m_WhenClicked(link.id, link.text, &event);
    }

private:
    WhenClicked m_WhenClicked;
};

HALCYON_DESCRIBE(UIChatItem) {
    type.Implements<IPointerClickHandler>().Method("BindChatItemClickCallBack",
                                                   &UIChatItem::BindChatItemClickCallBack);
}

}  // namespace halcyon
