/*
 * Fills the titles of scene objects with names and callings from the configuration. Both classes
 * keep their table row while they have no plate, and write the texts in Fill once the base class
 * has taken one; later changes go straight to the plate that is held. NpcTitleComponent wants to
 * show while it has something to say, and adds a badge with a level where the favour table knows
 * the entity. BuildingNpcTitleComponent leaves showing to the hit points, so its texts never
 * decide that.
 */
#include "game/play/presentation/headup/NpcTitles.h"

#include "config/ConfigFacade.h"
#include "config/catalogue/CharacterTables.h"
#include "config/catalogue/SceneTables.h"
#include "engine/object/ClassBuilder.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/TextGraphic.h"
#include "framework/modules/ModuleManager.h"
#include "framework/text/StrExt.h"
#include "game/play/kinds/DynamicEntity.h"
#include "game/play/kinds/SceneDynamicObjectType.h"
#include "game/play/world/SceneModule.h"
#include "ui/localization/LangOfCell.h"

namespace halcyon {

namespace {

constexpr std::string_view kBadge = "Favorability", kLevel = "Name/FavorabilityLevel";
constexpr float kTextScale = 0.01f;  // the badge counts in units of the world
constexpr float kBadgeDistance = 0.34f;

/// All that the template has: both kinds of title take it from one pool.
void WriteTexts(const TitlePlate& plate, const std::string& name, const std::string& title) {
    plate.SetText("Name", name);
    plate.ShowText("Name", !name.empty());
    plate.SetText("Title", title);
    plate.ShowText("Title", !title.empty());
    // The level stays hidden unless ShowFavorability turns it on afterwards, so that call has to
    // follow this one.
    plate.ShowText(kLevel, false);
}

std::string_view NameFormatOf(int objectType) {
    if (objectType == SceneDynamicObjectType::Portal) return "<color=#ffecc8><size=28>{0}</size></color>";
    if (objectType == SceneDynamicObjectType::Collection) return "<color=#ffecc8><size=24>{0}</size></color>";
    return "{0}";
}

}  // namespace

void NpcTitleComponent::UpdateObjectShowId(int showId) {
    m_DynamicObjectShowCVO = GetTable<DynamicObjectShowCTable>().getByID(showId);
    UpdateName();
}

void NpcTitleComponent::UpdateName() {
    // A change of language can arrive before a row has been set, and then there is nothing to look
    // up.
    if (!m_DynamicObjectShowCVO) return;
    m_Name = GetEntity().GetName();
    m_Title = LangOfCell(m_DynamicObjectShowCVO->ObjectTitle);
    if (m_Plate) Fill();
    // The bone and both texts must be set before the wish: Want takes effect at once, and showing
    // the title calls Fill, which reads them.
    if (GetObjectType() == SceneDynamicObjectType::Collection) m_Spot.bone = BoneEnum::Spot1;
    Want(!m_Name.empty() || !m_Title.empty());
}

void NpcTitleComponent::Fill() {
    // An empty name is not formatted, since the tags around it would make it a text that is not
    // empty, and WriteTexts would show it.
    WriteTexts(m_Plate, m_Name.empty() ? m_Name : StrExt::Format(NameFormatOf(GetObjectType()), m_Name),
               m_Title);
    ShowFavorability();
}

void NpcTitleComponent::ShowFavorability() {
    if (!m_Plate) return;
    const int npcId = GetEntity().GetStaticID();
    const bool hasFavour = bool(GetTable<NpcFavorabilityCTable>().getListByIndex(npcId));
    m_Plate.ShowPicture(kBadge, hasFavour);
    m_Plate.ShowText(kLevel, hasFavour);
    if (!hasFavour) return;

    // Without the module the last known level stays, which is 1 at first.
    if (const auto scene = Module<SceneModule>()) m_FavorabilityLevel = scene->GetNpcFavourLevel(npcId);
    SetFavorabilityLevel(m_FavorabilityLevel);
    const Ref<TextGraphic> name = m_Plate.FindText("Name");
    // Half the name's width puts the badge to the left of a centred name, so the name must have
    // been written before. A width of 200 gives -100 * 0.01 - 0.34 = -1.34.
    if (RectTransform* badge = m_Plate.FindPicture(kBadge)->AsRect(); badge && name)
        badge->SetAnchoredPosition({-name->GetPreferredWidth() / 2 * kTextScale - kBadgeDistance, 0});
}

void NpcTitleComponent::SetFavorabilityLevel(int level) {
    m_FavorabilityLevel = level;
    if (m_Plate) m_Plate.SetText(kLevel, std::to_string(level));
}

int NpcTitleComponent::GetObjectType() const {
    const DynamicEntity* object = GetEntity().As<DynamicEntity>();
    return object ? object->GetNpcType() : 0;
}

// ---- Protected buildings ----------------------------------------------------------------------------------

void BuildingNpcTitleComponent::UpdateObjectShowId(int showId) {
    // An unknown id keeps the row from before.
    if (const auto* row = GetTable<DynamicObjectShowCTable>().getByID(showId)) m_Row = row;
    UpdateInfo();
}

void BuildingNpcTitleComponent::UpdateInfo() {
    if (!m_Plate) return;
    // Until there is a row both texts are empty and thus hidden, and the bar stands alone.
    WriteTexts(m_Plate, m_Row ? LangOfCell(m_Row->ObjectName) : "",
               m_Row ? LangOfCell(m_Row->ObjectTitle) : "");
}

void BuildingNpcTitleComponent::Fill() {
    Super::Fill();
    UpdateInfo();
}

HALCYON_DESCRIBE(NpcTitleComponent) {
    using Self = NpcTitleComponent;
    type.Constructor<GameEntity&>()
        .Property("FavourBilityLevel", &Self::GetFavourBilityLevel)
        .Method("UpdateObjectShowId", &Self::UpdateObjectShowId)
        .Method("ShowFavorability", &Self::ShowFavorability)
        .Method("SetFavorabilityLevel", &Self::SetFavorabilityLevel);
}

HALCYON_DESCRIBE(BuildingNpcTitleComponent) {
    type.Constructor<GameEntity&>().Method("UpdateObjectShowId",
                                           &BuildingNpcTitleComponent::UpdateObjectShowId);
}

}  // namespace halcyon
