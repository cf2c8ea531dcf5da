#pragma once

/// What the columns of several tables name; see COLUMN_NAMING.
namespace halcyon::Naming {

constexpr const char* Text = "langs:{0}";  // in any language
constexpr const char* Sound = "Audio/{0}.mp3";
constexpr const char* Template = "{0}|{0}.prefab";  // by its whole path
constexpr const char* Model = "{0}_r.prefab";
constexpr const char* Monster = "Monster/{0}_r.prefab";
constexpr const char* Building = "{0}_r.prefab|{0}1_r.prefab";  // the second has variants
constexpr const char* SkillEffect = "Effect/SkillEffect/{0}.prefab";
constexpr const char* ElementEffect = "Effect/ElementEffect/{0}.prefab";
constexpr const char* CommonEffect = "Effect/CommonEffect/{0}.prefab";
constexpr const char* Skin = "skinSourceList:{0}";
constexpr const char* Fashion = "fashionObject:{0}";

}  // namespace halcyon::Naming
