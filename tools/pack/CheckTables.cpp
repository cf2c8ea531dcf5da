/*
 * Looks through the planned bundles for what may be valid by itself but does not fit together, and
 * tells most of it as doubts. Names holds what cells can refer to, so it is built over all bundles
 * before the first cell is checked. The tables are then followed cell by cell, and settings tables
 * are made as the client makes them. The passes for languages, texts and coats come last and go
 * over the bundles by themselves.
 */
#include "tools/pack/CheckTables.h"

#include <set>
#include <unordered_set>

#include "assets/XBundleUtils.h"
#include "config/ConfigFacade.h"
#include "config/catalogue/SettingTables.h"
#include "engine/asset/Assets.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/scene/ObjectTemplate.h"
#include "engine/scene/Transform.h"
#include "engine/skeleton/SkeletonRenderer.h"
#include "game/stage/avatar/AvatarPartData.h"
#include "ui/localization/LocalizedWidgets.h"

namespace halcyon {
namespace {

/// All that cells can name; COLUMN_NAMING tells how.
class Names {
public:
    Names(const std::vector<PlannedBundle>& bundles, Problems& problems) : m_Problems(problems) {
        for (const PlannedBundle& bundle : bundles) {
            for (const BundleWriter::Asset& asset : bundle.assets)
                m_All.insert(Text::ToLower(asset.name));
            for (const auto& [file, table] : bundle.tables)
                AddRows(file, table);
        }
    }

    // One alternative that holds is enough. With the naming "a/{0}|b/{0}" and the cell "x" it
    // looks for a/x and b/x; when both are missing, the doubt names only a/x.
    void Check(const ContentFile& file, const std::string& place, std::string_view naming,
               std::string_view cell) {
        std::string missing;
        for (std::string_view either : Text::Split(naming, "|")) {
            const std::string name = Text::Replace(either, "{0}", cell);
            // A naming with = gives a name instead of needing one; AddRows has entered it. What
            // has a problem of its own is not told again for the cells that name it.
            if (either.starts_with('=') || Has(name) || m_Problems.IsAbout(name)) return;
            if (missing.empty()) missing = name;
        }
        m_Problems.Doubt(file, place + ": there is no " + missing);
    }

private:
    void AddRows(const ContentFile& file, const TableWriter& table) {
        std::string name = XBundleUtils::GetFileName(file.path);
        // "langs_x" becomes "langs". Without an underscore find gives npos, and the smaller size
        // keeps the whole name.
        name.resize(std::min(name.find('_'), name.size()));  // those of all languages are one
        for (const auto& [key, row] : table.keys)
            m_All.insert(name + ":" + key);
        // insert tells whether the name is new, so a later cell that gives the same name gets the
        // problem.
        for (const TableWriter::Name& cell : table.names)
            for (std::string_view naming : cell.column->names)
                if (naming.starts_with('=') &&
                    !m_All.insert(Text::Replace(naming.substr(1), "{0}", cell.text)).second)
                    m_Problems.Add(file, TableFile::PlaceOf(cell.row, cell.column->title) + ": " + cell.text +
                                             " is there already");
    }

    /// Paths are compared without regard to case, keys are not.
    bool Has(const std::string& name) const {
        // Rows carry a colon from AddRows; paths were lowered when they were entered.
        return m_All.contains(name.find(':') == name.npos ? Text::ToLower(name) : name);
    }

    std::unordered_set<std::string> m_All;
    Problems& m_Problems;
};

/// The client reads them when it makes the table. Some of what it cannot read it only logs.
void CheckSettings(const ContentFile& file, const Type& settings, Names& names, Problems& problems) {
    std::vector<std::string> logged;
    // What the table logs while it is made becomes problems of this file.
    const auto sink = Log::AddSink([&](const Log::Entry& entry) { logged.push_back(entry.text); });
    // Entries may still wait from before: they are delivered now and dropped, or they would be
    // blamed on this file.
    Log::Deliver();
    logged.clear();  // of others
    try {
        const Ptr<CTable> table = static_cast<CTable*>(settings.Create());
        for (int row = 0; row < table->count(); ++row) {
            const auto& setting = static_cast<const KVBaseCVO&>(*table->GetRow(row));
            for (const auto& [key, naming] : kNamingSettings)
                if (setting.key == key && !TableUtil::isEmptyString(setting.value))
                    names.Check(file, TableFile::PlaceOf(row, "value"), naming, setting.value);
        }
    } catch (const Error& error) {
        problems.Add(file, error.Message());
    }
    // Entries that still wait must reach the sink before logged is read, after an Error as well.
    Log::Deliver();
    for (const std::string& text : logged)
        problems.Add(file, text);
}

/// Without these, a rider stands inside his mount.
void CheckMount(const ContentFile& file, const TableWriter::Name& cell, Problems& problems) {
    const auto model = Assets::Load<ObjectTemplate>("Vehicle/" + cell.text + ".prefab");
    const Ref<SkeletonRenderer> renderer =
        model ? model->GetPrototype()->GetComponentInChildren<SkeletonRenderer>(true) : nullptr;
    // A cell without a model that loads, or a model without a skeleton, has nothing to look into
    // here.
    if (!renderer || !renderer->GetAsset()) return;
    const std::string place = TableFile::PlaceOf(cell.row, cell.column->title) + ": " + cell.text;
    if (renderer->GetAsset()->FindBone("position") < 0)
        problems.Doubt(file, place + " has no bone \"position\" for its rider");
    if (renderer->GetAsset()->FindSlot("--A") < 0)
        problems.Doubt(file, place + " has no slot \"--A\" for its rider");
}

void AddAttachments(const Ptr<SkeletonAsset>& skeleton, std::set<std::string>& places) {
    // CheckCoats tries each .asset as a skeleton, so null is usual here.
    if (!skeleton) return;
    for (const Ptr<Skin>& skin : skeleton->GetSkins())
        for (const Skin::Entry& entry : skin->GetEntries())
            places.insert(entry.name);
}
void AddLayers(const Ptr<ObjectTemplate>& model, std::set<std::string>& places) {
    if (!model) return;
    for (const Ref<Component>& found : model->GetPrototype()->GetComponentsInChildren<Component>(true))
        if (found->GetType().GetName() == "XUIHead")
            for (const Transform* layer : found->GetTransform()->Children())
                places.insert(layer->GetObject()->GetName());
}

/// A picture fills the attachment, or the layer of a portrait, that is called like it.
void CheckCoats(const std::vector<PlannedBundle>& bundles, Problems& problems) {
    // One pool for all models: a picture passes when an attachment or layer anywhere has its name.
    // The pool must be full before the parts are compared, as a part may lie in an earlier bundle
    // than its skeleton, so they wait in parts.
    std::set<std::string> places;
    std::vector<std::pair<ContentFile, Ptr<AvatarPartData>>> parts;
    for (const PlannedBundle& bundle : bundles)
        for (std::size_t i = 0; i < bundle.assets.size(); ++i) {
            const auto& [name, kind, bytes, references] = bundle.assets[i];
            if (kind == ".prefab") {
                AddLayers(Assets::Load<ObjectTemplate>(name), places);
            } else if (kind == ".asset") {
                if (const auto part = Assets::Load<AvatarPartData>(name))
                    parts.emplace_back(bundle.SourceOf(i), part);
                AddAttachments(Assets::Load<SkeletonAsset>(name), places);
            }
        }
    for (const auto& [file, part] : parts)
        for (const Ptr<Sprite>& picture : part->attachmentSpList)
            if (picture && !places.contains(picture->GetName()))
                problems.Doubt(file, "the picture " + picture->GetName() + " is called like no attachment");
}

/// In place of a missing text the player reads its key.
void CheckLanguages(const std::vector<PlannedBundle>& bundles, Problems& problems) {
    // The keys of all languages together, against which each one is then held. With keys a and b
    // in one and b and c in another, the first lacks c and the second a.
    std::set<std::string> texts;
    std::vector<std::pair<ContentFile, const TableWriter*>> languages;
    for (const PlannedBundle& bundle : bundles)
        for (const auto& [file, table] : bundle.tables) {
            if (!file.path.starts_with("Config/langs_")) continue;
            // A file with problems may lack keys because of them, so it is not checked itself, but
            // its keys still count for the others.
            if (!problems.IsAbout(file.path)) languages.emplace_back(file, &table);
            for (const auto& [key, row] : table.keys)
                texts.insert(key);
        }
    for (const auto& [file, table] : languages)
        for (const std::string& key : texts)
            if (!table->keys.contains(key))
                problems.Doubt(file, "there is no text " + key + ", as in another language");
}

/// The same for what templates name.
void CheckTexts(const std::vector<PlannedBundle>& bundles, Names& names) {
    for (const PlannedBundle& bundle : bundles)
        for (std::size_t i = 0; i < bundle.assets.size(); ++i) {
            if (bundle.assets[i].kind != ".prefab") continue;
            const auto model = Assets::Load<ObjectTemplate>(bundle.assets[i].name);
            if (!model) continue;
            for (const Ref<XStaticText>& text :
                 model->GetPrototype()->GetComponentsInChildren<XStaticText>(true))
                if (!text->GetLanguageId().empty())
                    names.Check(bundle.SourceOf(i), text->GetObject()->GetName(), Naming::Text,
                                text->GetLanguageId());
        }
}

}  // namespace

void CheckTables(const std::vector<PlannedBundle>& bundles, Problems& problems) {
    Names names(bundles, problems);
    for (const PlannedBundle& bundle : bundles)
        for (const auto& [file, table] : bundle.tables) {
            for (const TableWriter::Name& cell : table.names) {
                // The namings of a column must hold one by one; only the parts within one, split
                // at |, are a choice.
                for (std::string_view naming : cell.column->names)
                    names.Check(file, TableFile::PlaceOf(cell.row, cell.column->title), naming, cell.text);
                if (file.path == "Config/mount.tsv") CheckMount(file, cell, problems);
            }
            // A table that has a problem already is not made here. That includes one with a name
            // given twice, which building Names has added to the problems.
            if (!problems.IsAbout(file.path))
                if (const Type* settings = Tables::FindSettings(XBundleUtils::GetFileName(file.path)))
                    CheckSettings(file, *settings, names, problems);
        }
    CheckLanguages(bundles, problems);
    CheckTexts(bundles, names);
    CheckCoats(bundles, problems);
}

}  // namespace halcyon
