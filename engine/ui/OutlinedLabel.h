#pragma once

#include "engine/ui/Label.h"

namespace halcyon {

/// Text with a rim, to be read on any ground.
class OutlinedLabel final : public Label {
    HALCYON_CLASS(OutlinedLabel, Label)
protected:
    void BuildMesh(GraphicMesh& mesh) override;
    float GetRim() const override { return m_OutlineWidth; }

private:
    Color m_OutlineColor{0, 0, 0, 1};
    float m_OutlineWidth = 2;
};

}  // namespace halcyon
