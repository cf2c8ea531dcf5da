#pragma once

#include "engine/scene/Component.h"

namespace halcyon {

/// Gives the text beside it the words of its key.
class XStaticText final : public Component {
    HALCYON_CLASS(XStaticText, Component)
public:
    const std::string& GetLanguageId() const { return m_LanguageId; }
    void SetLanguageId(std::string key);
    std::string GetLanguageText() const;
    void Refresh();  ///< in the present language

protected:
    void OnCreated() override { Refresh(); }

private:
    std::string m_LanguageId;
};

/// Gives the image beside it the picture of the present language, in its own size.
class XLocalizedImage final : public Component {
    HALCYON_CLASS(XLocalizedImage, Component)
public:
    void Refresh();

protected:
    void OnCreated() override { Refresh(); }

private:
    std::string m_Path;  // without extension; without one the image stays as it is
};

}  // namespace halcyon
