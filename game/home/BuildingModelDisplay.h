#pragma once

#include <string>

#include "game/play/fx/XEffect.h"
#include "game/play/presentation/DisplayComponent.h"

namespace halcyon {

inline constexpr int kBuildSound = 720000001;

/// An effect that ends by itself, at a place in the world. An empty cell of a table shows nothing.
void PlayEffectAt(const std::string& path, Vector3 position);

/// What buildings of the home and of the yard share: a model that is exchanged as they change, the look of
/// work, and a show while they are being built.
///
/// The model's children are looked up when they are needed, since each exchange gives it back to its pool.
class BuildingModelDisplay : public DisplayComponent {
    HALCYON_CLASS(BuildingModelDisplay, DisplayComponent)
public:
    bool IsLoaded() const { return m_IsAvatarLoad && m_Actor && m_Actor->LoadComplete(); }
    bool IsBuilding() const { return m_IsBuilding; }
    bool IsShow() const override { return Super::IsShow() && !m_IsBuilding; }
    void UpdateVisible() override;
    Ref<Transform> GetBoneNode(BoneEnum) const override { return nullptr; }

protected:
    explicit BuildingModelDisplay(GameEntity& entity) : Super(entity) {}

    virtual bool KnowsModel() const = 0;
    virtual void LoadInto(Actor& actor, Completion then, bool async) = 0;
    virtual bool HasWorkingLook() const { return true; }
    virtual void OnBuildShowOver() = 0;  ///< after the callback

    void Show() override;
    void Hide() override;
    void OnEnd() override { StopBuildShow(); }

    void SetWorking(bool isWorking);
    Ref<Transform> FindBone(BoneEnum bone) const;
    static Vector3 GetGroundOffset(const Transform& bone);  ///< the model leans so far that up is north

    /// It takes the place of one that is under way. Without `seconds` it is over at once, and silent.
    void StartBuildShow(float seconds, Completion then);
    void StopBuildShow();
    bool m_IsBuilding = false;  // from the start of that show until the kind says otherwise

private:
    Ref<Transform> getRoot() const override;
    void LoadAvatarObject() override;
    void ShowWorkingLook();
    void CompleteBuildShow();

    bool m_IsWorking = false, m_HasLoaded = false;
    TimedCall m_BuildShow;
    Completion m_BuildCallBack;
};

}  // namespace halcyon
