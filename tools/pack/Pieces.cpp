/*
 * Turns short hand-written object trees into their long form. The constructor reads every piece by
 * name; Expand then builds the tree in two passes. Make starts from the piece that "from" names,
 * which may itself start from another, and lays the written members over it, down through the
 * children. Only when the whole tree stands does Settle pass layers down and turn relative paths
 * into paths from the root, since both depend on where an object ends up.
 */
#include "tools/pack/Pieces.h"

#include <algorithm>
#include <cctype>
#include <filesystem>
#include <optional>
#include <utility>

#include "assets/XBundleUtils.h"
#include "engine/core/Error.h"
#include "engine/platform/Files.h"
#include "tools/pack/Content.h"

namespace halcyon {
namespace {

/// Objects are merged member by member, and null takes a member away; all else replaces what was there.
void Merge(Json& into, const Json& changes) {
    // {"a": 1, "b": {"c": 2, "d": 3}} changed by {"b": {"c": null}, "e": 5} becomes {"a": 1, "b":
    // {"d": 3}, "e": 5}. Lists are not merged: a new list replaces the old one whole.
    if (into.GetKind() != Json::Kind::Object || changes.GetKind() != Json::Kind::Object) {
        into = changes;
        return;
    }
    for (const auto& [name, value] : changes.Members())
        value ? Merge(into[name], value) : into.Remove(name);
}

const std::vector<Json>& ListOf(const Json& object, std::string_view list) {
    // Static, because the function returns a reference and the empty list has to outlive the call.
    static const std::vector<Json> kNone;
    return object[list] ? object[list].Elements() : kNone;
}

std::optional<std::size_t> IndexOf(const std::vector<Json>& list, std::string_view key, const Json& value) {
    const auto found = std::ranges::find_if(list, [&](const Json& entry) { return entry[key] == value; });
    // A null value finds nothing, even though it could equal the missing key of an entry. Of
    // several matches the first counts.
    return value && found != list.end() ? std::optional(std::size_t(found - list.begin())) : std::nullopt;
}

void RemoveAt(Json& list, std::size_t index) {
    Json rest = Json::EmptyList();
    for (std::size_t i = 0; i < list.Elements().size(); ++i)
        if (i != index) rest.Add(std::move(list[i]));
    list = std::move(rest);
}

void OverrideComponent(Json& object, const std::string& className, const Json& fields) {
    const auto index = IndexOf(ListOf(object, "components"), "class", className);
    if (!fields) {
        if (!index) throw Error("there is no " + className + " to take away");
        return RemoveAt(object["components"], *index);
    }
    if (fields.GetKind() != Json::Kind::Object) throw Error(className + ": its fields in { } expected");
    if (index) return Merge(object["components"][*index], fields);
    // The fields are merged into an object that has its class already, so a null among them
    // removes a member and is not stored.
    Json component = Json::OfMembers({{"class", className}});
    Merge(component, fields);
    object["components"].Add(std::move(component));
}

/// Turns every "./Child" and "../Sibling" among the fields into a path from the root.
void ResolvePaths(Json& field, const std::filesystem::path& place) {
    if (field.GetKind() == Json::Kind::List) {
        for (std::size_t i = 0; i < field.Elements().size(); ++i)
            ResolvePaths(field[i], place);
    } else if (field.GetKind() == Json::Kind::Object) {
        for (const JsonMember& member : field.Members())
            ResolvePaths(field[member.name], place);
    } else if (field.GetKind() == Json::Kind::Text) {
        const std::string& text = field.Text();
        if (!text.starts_with("./") && !text.starts_with("../")) return;
        const std::size_t colon = std::min(text.find(':'), text.size());
        // At the place "./Panel/List", "../Title:Label" becomes "Panel/Title:Label". Only the part
        // before the colon is a path; the rest is put back as it was. A path such as "../" leaves
        // a slash at its end, which is cut off.
        std::string path = (place / text.substr(0, colon)).lexically_normal().generic_string();
        if (path.ends_with('/')) path.pop_back();
        field = path + text.substr(colon);
    }
}

/// What depends on where an object has come to stand.
void Settle(Json& object, const std::filesystem::path& place) {
    // Reading goes through std::as_const because the other operator[] is the one used in these
    // methods to make missing members; a mere look should not add any.
    const Json layer = std::as_const(object)["layer"];
    if (std::as_const(object)["components"]) ResolvePaths(object["components"], place);
    for (std::size_t i = 0; i < ListOf(object, "children").size(); ++i) {
        Json& child = object["children"][i];
        // Set before the child is settled, so the layer goes on to its own children until one
        // names a layer itself.
        if (layer && !std::as_const(child)["layer"]) child["layer"] = layer;
        const Json name = std::as_const(child)["name"];
        Settle(child, place / (name ? name.Text() : ""));
    }
}

}  // namespace

Pieces::Pieces(const std::vector<std::string>& sources, Problems& problems) {
    for (const ContentFile& file : FindContent(sources, kFolder)) {
        // The entry is made before the file is parsed. If parsing fails it stays null, and
        // MakePiece can tell a broken piece, already reported here, from one that does not exist.
        Json& piece = m_Pieces[XBundleUtils::GetPathNoExt(file.path)];
        try {
            piece = Json::Parse(Files::ReadText(file.file));
        } catch (const Error& error) {
            problems.Add(file, error.Message());
        }
    }
}

Json Pieces::Expand(const Json& root) const {
    Json tree = Make(root, {});
    Settle(tree, ".");
    return tree;
}

Json Pieces::Make(const Json& written, const Trail& trail) const {
    if (written.GetKind() != Json::Kind::Object) throw Error("an object in { } expected");
    Json object = written["from"] ? MakePiece(written["from"].Text(), trail) : Json::EmptyObject();
    Override(object, written, trail);
    return object;
}

Json Pieces::MakePiece(const std::string& name, Trail trail) const {
    const auto found = m_Pieces.find(name);
    if (found == m_Pieces.end()) throw Error("there is no piece " + name);
    const Json& written = found->second;
    if (!written) throw IsBroken();
    if (std::ranges::count(trail, name)) throw Error("the piece " + name + " is made from itself");
    // The trail is this call's own copy, so it holds only the pieces around this one. The same
    // piece may stand twice side by side, but not within itself.
    trail.push_back(name);
    Json piece = Make(written, trail);
    // A piece "ui/Button" without a name of its own is called "Button", even when the piece it is
    // made from has a name. A name written where the piece is used is laid over this later, in
    // Make.
    if (!written["name"]) piece["name"] = name.substr(name.rfind('/') + 1);
    return piece;
}

void Pieces::Override(Json& object, const Json& written, const Trail& trail) const {
    for (const auto& [member, value] : written.Members()) {
        if (member == "from") continue;
        // Components and children in a list are added to those that came from the piece. Changing
        // one that is there takes the other forms: "/Panel/Title" for a child, or a capital first
        // letter for a component's class.
        if (member == "components") {
            for (const Json& component : value.Elements())
                object[member].Add(component);
        } else if (member == "children") {
            for (const Json& child : value.Elements())
                object[member].Add(Make(child, trail));
        } else if (member.starts_with('/')) {
            OverrideBelow(object, member.substr(1), value, trail);
        } else if (std::isupper(static_cast<unsigned char>(member[0]))) {
            OverrideComponent(object, member, value);
        } else {
            value ? Merge(object[member], value) : object.Remove(member);
        }
    }
}

void Pieces::OverrideBelow(Json& object, const std::string& path, const Json& written,
                           const Trail& trail) const {
    // Each call takes one step down: "Panel/Title" finds the child "Panel" and goes on there with
    // "Title". Without a slash, substr takes the whole path and this child is the one to change.
    const std::size_t slash = path.find('/');
    const std::string name = path.substr(0, slash);
    const auto index = IndexOf(ListOf(object, "children"), "name", name);
    if (!index) throw Error("there is no child " + name + " to change");
    Json& child = object["children"][*index];
    if (slash != std::string::npos) return OverrideBelow(child, path.substr(slash + 1), written, trail);
    if (!written) return RemoveAt(object["children"], *index);
    if (written["from"]) throw Error(name + " is there already and cannot be made from a piece");
    // The trail goes along, so that children added here from pieces are still checked for circles.
    Override(child, written, trail);
}

}  // namespace halcyon
