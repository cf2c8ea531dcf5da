#pragma once

#include "engine/object/Type.h"

namespace halcyon {

/// Pictures, materials, templates, texts: whatever is loaded or made to be shared. Held by `Ptr`; what nobody
/// holds is freed by "unload unreferenced". A destroyed asset reads as nothing, and calls to it are harmless.
class Asset : public Counted {
    HALCYON_CLASS(Asset, Counted)
public:
    struct HarmlessWhenMissing {};  // see Ptr

    /// The file name without folder and extension.
    const std::string& GetName() const { return m_Name; }
    void SetName(std::string name) { m_Name = std::move(name); }
    /// Where it came from; empty for what was made at run time.
    const std::string& GetPath() const { return m_Path; }
    void SetPath(std::string path);  ///< sets the name too

    /// Frees what it holds at once, whoever still points to it.
    void Destroy();

    std::string ToString() const override;

protected:
    /// Textures, buffers, sounds. Also called when the last holder has gone.
    virtual void FreeResources() {}
    void OnUnheld() override;

private:
    std::string m_Name, m_Path;
};

}  // namespace halcyon
