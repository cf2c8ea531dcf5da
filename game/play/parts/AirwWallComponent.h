#pragma once

#include "game/play/entity/AbstractEntityComponent.h"
#include "game/play/entity/Observers.h"
#include "game/play/parts/PlayOnce.h"

namespace halcyon {

struct AirWallCVO;

/// What is seen of a way that the server opens and closes: a gate, a hedge. The way itself is a tag of the
/// navigation graph. The scene module opens and closes its walls, and removes those that ask for it.
class AirwWallComponent final : public AbstractEntityComponent {
    HALCYON_PART(AirwWallComponent, AbstractEntityComponent)
public:
    using Super::Super;

    void SetData(int wallId);  ///< without a row it stays no wall
    void Open();
    void Close();

    int GetWallTag() const;  ///< -1 without a row
    bool IsOpen() const { return m_IsOpen; }
    bool NeedRemove() const { return m_NeedRemove; }
    std::string GetIdleName() const { return m_IsOpen ? "Anim_openIdle" : "Anim_closeIdle"; }

private:
    void OnRelease() override;
    void SetOpen(bool isOpen);
    void UpdateLook();
    void OnOpened();

    const AirWallCVO* m_AirWallCVO = nullptr;
    bool m_IsOpen = false, m_NeedRemove = false;
    PlayOnce m_Motion;
};

}  // namespace halcyon
