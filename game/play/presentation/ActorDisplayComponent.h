#pragma once

#include <optional>
#include <vector>

#include "game/play/presentation/DisplayComponent.h"

namespace halcyon {

class Seat;
struct JobCVO;
struct ReplacementObjectCVO;

/// The look of players and mercenaries: the doll in their clothes, or a "replacement" once transformed.
class ActorDisplayComponent final : public DisplayComponent {
    HALCYON_CLASS(ActorDisplayComponent, DisplayComponent)
public:
    explicit ActorDisplayComponent(GameEntity& entity);
    ~ActorDisplayComponent() override;

    /// An unchanged look with the same job loads nothing.
    void setPlayerModel(int replacementId, const api::data::PlayerModel& model, int sex, bool isSameJob);
    void UpdateJob();    ///< it shows the job that holds such a weapon
    void updateActor();  ///< loads the look; the own player's at once
    void resumeCurrentAnimation() override;
    void OnSettingChange(bool visible) { SetVisibleBySetting(visible); }

    AvatarSkinData* getSkinData() const;
    bool IsReplacement() const { return m_ReplacementId > 0; }
    int GetReplacementId() const { return m_ReplacementId; }
    int GetWeaponSkinId() const;

    // For a while, whatever model comes meanwhile
    void playFaceEmotion(int emoteId);
    void stopFaceEmotion();
    void ChangeTemporaryWeapon(int weaponSkinId);
    void ChangeBackWeapon();
    void SitDown(Seat* seat);
    void StandUp();

    void AimAt(Vector2 direction, bool worldSpace) override;  ///< else it is that of a stick on the screen
    void StopAim() override;
    void TryChangeFaceTo(Vector3 direction) override;
    void Die() override;

    float GetVolumeRadius() const override;
    float GetFightOffset() const override;
    int GetDisplayJobId() const override { return m_DisplayJobId; }  ///< -1 in the shape of a monster
    int GetDisplayJobBranch() const override {
        return m_DisplayJobId < 1 ? -1 : Super::GetDisplayJobBranch();
    }
    std::string GetIdleName() const override;
    std::string GetRunName() const override;
    bool CanPlay(const std::string& animation) const override;

private:
    struct Look {
        std::vector<int> fashion;
        int weapon = 0, sex = 0;
        bool operator==(const Look&) const = default;
    };

    void OnAdd() override;
    void OnTick(float deltaTime) override;
    void OnEnd() override;
    void LoadAvatarObject() override { updateActor(); }
    void OnLoadComplete() override;

    bool IsOwnPlayer() const;
    int FindDisplayJob() const;
    void Dress(const JobCVO* job);
    void DressAsReplacement(const JobCVO* job);
    void ShowReplacing(const ReplacementObjectCVO& replacement);
    void WearForNow();
    void PlaceActor(Ref<Transform> parent, Vector3 position);
    void CheckRunBackwards(Vector3 direction);

    std::optional<Look> m_Look;
    int m_ReplacementId = 0, m_DisplayJobId = -1;
    const ReplacementObjectCVO* m_Replacement = nullptr;  // without its row it keeps its own look
    const FightObjectCVO* m_MonsterShape = nullptr;
    const Ptr<AvatarSkinData> m_Skin, m_ReplacementSkin;
    std::optional<int> m_TemporaryWeapon;
    int m_FaceEmote = 0;

    Ref<Transform> m_ServerMarker;
    double m_AddTime = 0;
    bool m_IsBirthPlayed = false;
};

}  // namespace halcyon
