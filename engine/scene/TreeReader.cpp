/*
 * Builds a tree of objects from a DataNode in two passes. Build makes objects and components from
 * the top down and notes in m_Fields which of them have data to read; Read then fills those
 * fields, when whatever they name in the tree already exists. For this the reader hands itself to
 * ReadFields: FindInTemplate resolves paths within the tree, and FindAsset passes on to the reader
 * given at construction. A bad member is reported there and skipped, while a node that is no map
 * ends the whole read. m_Current follows the object in work, for the reports.
 */
#include "engine/scene/TreeReader.h"

#include "engine/core/Error.h"
#include "engine/object/FieldTypes.h"
#include "engine/scene/ObjectTree.h"
#include "engine/scene/Transform.h"

namespace halcyon {

// A reader serves for one tree: m_Root and m_Fields are not reset between calls.
SceneObject* TreeReader::Read(const DataNode& data) {
    try {
        m_Root = Build(data, nullptr);
        for (const Fields& fields : m_Fields) {
            m_Current = fields.component->GetObject().Get();
            ReadFields(fields.component->GetType(), static_cast<Object*>(fields.component), fields.data,
                       *this, "class");
        }
        ObjectTree::Arrange(*m_Root);
        return m_Root;
    } catch (...) {
        // Build sets m_Root before it turns to members and children, so a throw halfway finds the
        // part that already stands and removes it. If the top node was no map, there is nothing to
        // remove.
        if (m_Root) ObjectTree::Destroy(*m_Root);
        throw;
    }
}

SceneObject* TreeReader::Build(const DataNode& data, Transform* parent) {
    if (data.GetKind() != DataNode::Kind::Map) throw Error("an object in { } expected");
    static const Type& rectType = *Type::Find("RectTransform");  // like components, known by name alone
    // The name and the kind of transform are needed to make the object, wherever they stand in the
    // data, so they are looked up ahead of the loop.
    const DataNode name = data.Find("name"), rect = data.Find("rect");
    SceneObject* object = ObjectTree::Build(name ? std::string(name.ToText()) : std::string(),
                                            rect ? rectType : Transform::StaticType(), parent);
    if (!m_Root) m_Root = object;
    m_Current = object;
    data.ForEach([&](std::string_view member, const DataNode& value) {
        // Caught member by member: a bad "layer" costs the layer, and a "tag" after it is still
        // read.
        try {
            if (member == "name") return;
            if (member == "active") return object->SetActive(value.ToBool());
            if (member == "tag") return object->SetTag(std::string(value.ToText()));
            if (member == "layer") return object->SetLayer(Layer(ReadEnumeration(&TypeOf<Layer>(), value)));
            // Beside a "rect", a "transform" falls through to the report below.
            if (member == "rect" || (member == "transform" && !rect))
                return m_Fields.push_back({object->GetTransform().Get(), value});
            if (member == "components")
                return value.ForEach(
                    [&](std::string_view, const DataNode& item) { AddComponent(*object, item); });
            if (member == "children") return;
            Report("an object has no " + std::string(member));
        } catch (const Error& error) {
            Report(std::string(member) + ": " + error.Message());
        }
    });
    // After the members, since Build moves m_Current on to the child and a later report about this
    // object would name the wrong one. There is no catch here: a child that is no map throws up to
    // Read and takes the whole tree with it.
    data.Find("children").ForEach([&](std::string_view, const DataNode& child) {
        Build(child, object->GetTransform().Get());
    });
    return object;
}

void TreeReader::AddComponent(SceneObject& object, const DataNode& data) {
    const DataNode name = data.Find("class");
    if (!name) return Report("a component without its \"class\"");
    const Type* type = Type::Find(name.ToText());
    Component* component = type ? ObjectTree::AddComponent(object, *type) : nullptr;
    if (!component) return Report("there is no component " + std::string(name.ToText()));
    m_Fields.push_back({component, data});
}

// "Bar/Fill:Image" splits into the place "Bar/Fill" and the class "Image". Without a colon the
// field's type alone decides, and the first component that fits is returned.
Object* TreeReader::FindInTemplate(std::string_view path, const Type& type) {
    const std::size_t colon = path.find(':');
    const std::string_view place = path.substr(0, colon);
    const Ref<Transform> transform =
        place == "." ? m_Root->GetTransform() : m_Root->GetTransform()->Find(place);
    if (!transform) throw Error("there is no object " + std::string(place));
    if (type.IsA(SceneObject::StaticType())) return transform->Owner();

    const Type* className = nullptr;
    if (colon != std::string_view::npos && !(className = Type::Find(path.substr(colon + 1))))
        throw Error("there is no class " + std::string(path.substr(colon + 1)));
    bool isThere = false;  // and not what the field takes
    for (Component* component : transform->Owner()->Components()) {
        const Type& found = component->GetType();
        if (className && !found.IsA(*className)) continue;
        if (found.IsA(type) || found.Implements(type.GetClass())) return component;
        // Without a class name this stays false. With one it notes that the class is there but
        // does not fit; the search goes on, as a later component of a derived class may. It
        // chooses between the two messages below.
        isThere = className != nullptr;
    }
    if (isThere)
        throw Error("the " + className->GetName() + " of " + std::string(place) + " is no " + type.GetName() +
                    ", which the field takes");
    throw Error(std::string(place) + " has no " + (className ? className->GetName() : type.GetName()));
}

Ptr<Counted> TreeReader::FindAsset(std::string_view path, const Type& type) {
    return m_Assets.FindAsset(path, type);
}

void TreeReader::Report(const std::string& problem) {
    std::string path;
    // Each name goes in front of those below it: "Fill", then "Bar/Fill". The root's name is left
    // out, so reports show places as fields write them.
    for (const SceneObject* object = m_Current; object && object != m_Root; object = object->ParentObject())
        path = object->GetName() + (path.empty() ? "" : "/") + path;
    m_Assets.Report((path.empty() ? "." : path) + ": " + problem);
}

}  // namespace halcyon
