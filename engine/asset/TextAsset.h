#pragma once

#include "engine/asset/Asset.h"

namespace halcyon {

/// The bytes of a file: a text, a script, a table.
class TextAsset : public Asset {
    HALCYON_CLASS(TextAsset, Asset)
public:
    const std::string& GetBytes() const { return m_Bytes; }
    void Load(std::string bytes) { m_Bytes = std::move(bytes); }

private:
    void FreeResources() override { m_Bytes = {}; }
    std::string m_Bytes;
};

}  // namespace halcyon
