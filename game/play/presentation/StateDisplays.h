#pragma once

#include "game/play/presentation/ObjectDisplayComponent.h"

// Objects whose look is a numbered state. The NpcStateComponent plays the states and the ways between.
namespace halcyon {

/// Its state is the server's word. It loads its model at once, shown or not.
class CommonStateDisplayComponent final : public ObjectDisplayComponent {
    HALCYON_CLASS(CommonStateDisplayComponent, ObjectDisplayComponent)
public:
    explicit CommonStateDisplayComponent(GameEntity& entity) : Super(entity) {}

    void SetObjectShowId(int showId);
    void SetObjectState(int state);
    int GetObjectState() const;

private:
    void LoadAvatarObject() override { LoadShowModel(MayLoadLater()); }
};

/// Its state is the stage that a share of something comes to. At stage 0 nothing is left of it.
class StagedDisplayComponent : public ObjectDisplayComponent {
    HALCYON_CLASS(StagedDisplayComponent, ObjectDisplayComponent)
public:
    int GetStage() const { return m_Stage; }  ///< -1 until there is a share
    virtual void DelayToRemove();             ///< it goes to stage 0, and lingers until it is there
    std::string GetIdleName() const override { return m_Stage < 0 ? std::string() : Super::GetIdleName(); }

protected:
    explicit StagedDisplayComponent(GameEntity& entity) : Super(entity) {}

    void LoadAvatarObject() override;
    void OnLoadComplete() override;
    virtual void ShowStage();

    bool HasStages() const;
    int GetStageOf(float share, int highest) const;
    void ChangeStage(int stage);

private:
    void EndAfterTransition();

    int m_Stage = -1;
};

/// What is dug up or picked, stage by stage. A crop has a model for each stage, in place of states.
class CollectionDisplayComponent final : public StagedDisplayComponent {
    HALCYON_CLASS(CollectionDisplayComponent, StagedDisplayComponent)
public:
    explicit CollectionDisplayComponent(GameEntity& entity) : Super(entity) {}

    void SetObjectShowId(int showId);
    void SetCollectionProgress(float share);
    void DelayToRemove() override;  ///< a crop cannot

    bool IsShow() const override { return IsConditionFit() && Super::IsShow(); }
    /// Its bones are children of the model, which stands on the ground.
    Vector3 GetBonePosition(BoneEnum bone, bool local) override;
    Ref<Transform> GetBoneNode(BoneEnum) const override { return nullptr; }
    std::string GetIdleName() const override;

private:
    void LoadAvatarObject() override;
    void OnLoadComplete() override;
    void ShowStage() override;
    bool PlayBody(const AnimationParam& request, bool isForced) override;
    bool IsCrop() const;
};

/// A building that the players protect. Whole, it has a stage above all that its hit points come to.
class BuildingNpcDisplayComponent final : public StagedDisplayComponent, public IPropObserver {
    HALCYON_CLASS(BuildingNpcDisplayComponent, StagedDisplayComponent)
public:
    explicit BuildingNpcDisplayComponent(GameEntity& entity) : Super(entity) {}

    void SetObjectShowId(int showId);

private:
    void OnHPChange() override;
};

}  // namespace halcyon
