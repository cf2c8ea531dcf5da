/*
 * Applies a loosely typed value to a UI element in the way that suits the element's class.
 * SetUIValue adds a null check and logging around SetUIValueUnSafe, which tries one setter after
 * another until a class matches. A value that holds an XUIValue goes to SetUIState instead, which
 * switches activity, input or material. Grayed images share one material, and the table at the end
 * offers scripts both the dispatch and single setters.
 */
#include "ui/util/XUIUtils.h"

#include "assets/facade/ResFacade.h"
#include "engine/controls/Button.h"
#include "engine/controls/Slider.h"
#include "engine/core/Text.h"
#include "engine/object/ClassBuilder.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/MeshText.h"
#include "engine/ui/RawImage.h"
#include "framework/log/XLogger.h"
#include "framework/pointer/XUIEventListener.h"
#include "ui/resource/XUIResource.h"
#include "ui/widget/XBaseComponent.h"

namespace halcyon {
namespace {

bool SetColor(Graphic& graphic, const Value& value) {
    if (value.GetKind() != Value::Kind::Color) return false;
    graphic.SetColor(value.ToColor());
    return true;
}

void SetText(TextGraphic& text, const Value& value) {
    if (SetColor(text, value)) return;
    // Text is compared first, so repeating the shown string writes nothing. Other kinds are
    // converted and written each time.
    if (!value.IsText())
        text.SetText(value.ToString());
    else if (value.ToText() != text.GetText())
        text.SetText(value.ToText());
}

void SetSlider(Slider& slider, const Value& value) {
    slider.SetValue(value.IsText() ? Text::Parse<float>(value.ToText()) : value.ToFloat());
}

void SetImage(Image& image, const Value& value) {
    if (SetColor(image, value)) return;
    // An empty value clears the sprite, a Sprite is used as it is, and anything else is turned
    // into a string for LoadSprite.
    if (!value)
        image.SetSprite(nullptr);
    else if (Sprite* sprite = value.As<Sprite>())
        image.SetSprite(sprite);
    else
        image.SetSprite(XUIResource::GetInstance()->LoadSprite(value.ToString()));
}

void SetRawImage(RawImage& image, const Value& value) {
    SetColor(image, value);
}

void SetWidget(XBaseComponent& widget, const Value& value) {
    widget.SetData(value);
}

/// Calls `set` when the element is of the class that it takes.
template <class T>
bool Try(Component& element, const Value& value, void (*set)(T&, const Value&)) {
    if (!element.GetType().IsA(TypeOf<T>())) return false;
    set(static_cast<T&>(element), value);
    // True means that the class matched, not that something changed: SetRawImage drops what is not
    // a colour, yet the search ends there.
    return true;
}

}  // namespace

void XUIUtils::SetUIValueUnSafe(const Ref<Component>& element, const Value& value) {
    // States go first, because the activation below would show a hidden element that is only meant
    // to turn gray.
    if (value.As<XUIValue>()) return SetUIState(element, value);
    element->GetObject()->SetActive(true);
    // The first match ends the chain, so the order decides for an element that fits several
    // classes.
    Try(*element, value, &SetWidget) || Try(*element, value, &SetText) || Try(*element, value, &SetSlider) ||
        Try(*element, value, &SetImage) || Try(*element, value, &SetRawImage);
}

void XUIUtils::SetUIValue(const Ref<Component>& element, const Value& value) {
    // Must come before the try block, as its handler reads the element's object for the message.
    if (!element) return XLogger::LogError("SetUIValue lost component,Value:" + value.ToString());
    try {
        SetUIValueUnSafe(element, value);
    } catch (...) {
        XLogger::LogError("SetUIValue Error Component: " + element->GetObject()->GetName() + " Value " +
                          value.ToString() + " \n" + CurrentExceptionText());
    }
}

void XUIUtils::SetUIState(const Ref<Component>& element, const Value& state) {
    const XUIValue* wanted = state.As<XUIValue>();
    // States are told apart by identity, so an equal copy of an XUIValue would match none of them.
    const auto is = [&](const Ptr<XUIValue>& value) { return wanted == value.Get(); };
    const Ref<SceneObject> object = element->GetObject();
    if (is(XUIValue::Visible) || is(XUIValue::DisVisible)) return object->SetActive(is(XUIValue::Visible));

    const Ref<Image> image = element.As<Image>();
    if (!image || !wanted) return;
    if (is(XUIValue::Enable) || is(XUIValue::Disable)) {
        if (Ref<Selectable> button = object->GetComponent<Button>())
            button->SetInteractable(is(XUIValue::Enable));
        if (Ref<XUIEventListener> listener = object->GetComponent<XUIEventListener>())
            listener->SetEnabled(is(XUIValue::Enable));
    }
    if (is(XUIValue::Enable) || is(XUIValue::NormalColor)) image->SetMaterial(nullptr);
    // Disable also turns input off, while Gray changes the looks alone. After Disable, NormalColor
    // brings back the colours but leaves the button without input; that takes Enable.
    if (is(XUIValue::Disable) || is(XUIValue::Gray)) image->SetMaterial(GetGrayMaterial());
}

const Ptr<Material>& XUIUtils::GetGrayMaterial() {
    // Made on the first call and kept until the program ends. Changing it changes each image that
    // uses it.
    static auto& gray = *new Ptr<Material>(Make<Material>());
    if (!gray->GetShader()) gray->SetShader(ResFacade::LoadShader("UI/Shader/UIGray.shader"));
    return gray;
}

namespace {

void SetPosition(const Ref<Component>& element, Vector2 position) {
    if (RectTransform* rect = element->GetTransform()->AsRect()) rect->SetAnchoredPosition(position);
}
void SetImageSafely(Image& image, const Value& value) {
    XLogger::Guard([&] { SetImage(image, value); });
}
void SetAlpha(Image& image, float alpha) {
    image.SetAlpha(alpha);
}

}  // namespace

HALCYON_DESCRIBE(XUIUtils) {
    type.Method("GetGrayMaterial", &XUIUtils::GetGrayMaterial)
        .Method("SetUIPosition", &SetPosition)
        .Method("SetUIValue", &XUIUtils::SetUIValue, nullptr)
        .Method("SetUIValueUnSafe", &XUIUtils::SetUIValueUnSafe, nullptr)
        .Method("SetUIState", &XUIUtils::SetUIState)
        .Method("SetTextValue", &SetText, nullptr)
        .Method("SetTextMeshValue", &SetText, nullptr)
        .Method("SetImageValue", &SetImageSafely, nullptr)
        .Method("SetImageValueUnSafe", &SetImage, nullptr)
        .Method("SetRawImageValueUnSafe", &SetRawImage, nullptr)
        .Method("SetImageAlpha", &SetAlpha);
}

}  // namespace halcyon
