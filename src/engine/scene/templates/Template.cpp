/*
 * Builds trees of scene objects from JSON, for template files, scene files and plain text.
 * TemplateReader works in two passes: the first makes all objects with their properties and
 * components, the second fills the components' fields, which may refer to anything made before. An
 * object can start as a copy of another template, and its members then change or extend that copy.
 * Errors gather their place in the tree on the way out through nested calls of Within.
 */
#include "engine/scene/templates/Template.h"

#include "engine/assets/AssetShelf.h"
#include "engine/core/json/Json.h"
#include "engine/scene/ComponentTypes.h"
#include "engine/scene/ForeignComponent.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Lifecycle.h"
#include "engine/scene/templates/TreeCopy.h"

#include <fmt/format.h>

namespace engine {
namespace {

namespace json = boost::json;

// Puts what is being read in front of whatever goes wrong.
template <class Reading>
auto Within(std::string_view what, std::string_view name, Reading reading) {
    try {
        // Nested calls add up from the inside out: a bad layer reads object "A/B": member "layer":
        // there is no such layer. Any standard exception leaves as a JsonError.
        return reading();
    } catch (const std::exception& error) {
        throw JsonError(name.empty() ? fmt::format("{}: {}", what, error.what())
                                     : fmt::format("{} \"{}\": {}", what, name, error.what()));
    }
}

template <class T>
T Read(const json::value& from) {
    return FromValue<T>(ValueFromJson(from, *shapeOf<T>, {.strict = true}));
}

const json::array& ListOf(const json::value& from) {
    if (!from.is_array()) throw JsonError("array expected");
    return from.get_array();
}

std::string RequiredText(const json::value& from, std::string_view member) {
    const json::value* text = from.is_object() ? from.get_object().if_contains(member) : nullptr;
    if (!text || !text->is_string()) throw JsonError(fmt::format("an object with a text \"{}\" expected", member));
    return std::string(text->get_string());
}

int ReadLayer(const json::value& from) {
    const int layer = from.is_string() ? Layers::Find(from.get_string()) : Read<int>(from);
    // Names and numbers pass the same check: 0 up to Layers::Count - 1.
    if (layer < 0 || layer >= Layers::Count) throw JsonError("there is no such layer");
    return layer;
}

void ReadProperty(SceneObject& object, std::string_view member, const json::value& from) {
    if (member == "active") return object.SetActive(Read<bool>(from));
    if (member == "position") return object.transform->SetLocalPosition(Read<Vector3>(from));
    if (member == "rotation") return object.transform->SetLocalAngles(Read<Vector3>(from));
    if (member == "scale") return object.transform->SetLocalScale(Read<Vector3>(from));
    if (member == "layer") {
        object.layer = ReadLayer(from);
    } else if (member == "tag") {
        object.tag = Read<std::string>(from);
    } else if (member == "components" || member == "children") {
        // Only checks that it is a list; MakeObject builds the contents once all properties are
        // read.
        ListOf(from);
    } else if (member != "name" && member != "template") {
        // The name and template members were used when the object was made. Anything else unknown
        // is an error, so a misspelled member doesn't go unnoticed.
        throw JsonError("there is no such member");
    }
}

// The shape of a script's field names its class, but can't test for it.
bool Takes(const Shape& shape, const Value& object) {
    const TypeInfo* type = Types::Find(*shape.type);
    return shape.isInstance(object) && (!type || type->AddressOf(object));
}

// Of the object and its components, the first that a field of that shape takes.
Value PartFor(SceneObject& object, const Shape& shape) {
    // The object itself comes before its components, and among those the first in order wins; an
    // empty value means that nothing fits.
    if (Takes(shape, &object)) return &object;
    for (const Ref<Component>& component : object.Components()) {
        if (Takes(shape, component)) return component;
    }
    return {};
}

// Makes all objects and components first, so that a field may name any of them.
class TemplateReader {
public:
    // The file, if there is one, finds the assets that fields name.
    explicit TemplateReader(AssetFile* file = nullptr) : _file(file) {}

    Ref<SceneObject> Read(const json::value& from) {
        // The inner call reads the name, and the outer one then puts that name in front of every
        // later error.
        return Within("template", Within("template", "", [&] { return RequiredText(from, "name"); }), [&] {
            _root = MakeObject(from, nullptr, "");
            // Has to stand between the two passes: the tree is complete, but filling may load
            // other templates that refer back to this one. A root in a scene file isn't published.
            if (_file && _file->path.ends_with(".template")) _file->Publish(_root);  // others may name it in turn
            for (const Unfilled& unfilled : _unfilled) {
                Within("object", unfilled.path, [&] { Within("component", unfilled.type, [&] { Fill(unfilled); }); });
            }
            return _root;
        });
    }

private:
    // A component waiting for its fields. The members are a reference into the parsed JSON, so
    // that must outlive Read: LoadScene keeps it in a local, and the other callers pass a
    // temporary that lives until Read returns.
    struct Unfilled {
        Ref<Component> component;
        const json::object& members;
        std::string type;
        std::string path;
    };

    // `inCopy`: the parent is part of another template's copy, so that a name means the child that it has already.
    Ref<SceneObject> MakeObject(const json::value& from, SceneObject* parent, const std::string& above,
                                bool inCopy = false) {
        const std::string name = Within("a child of", above, [&] { return RequiredText(from, "name"); });
        const std::string path = parent ? above + "/" + name : name;
        const json::object& members = from.get_object();

        // If the copied template already has a child "Wheel", an entry named "Wheel" changes that
        // child; any other name makes a new one.
        const Transform* known = inCopy ? parent->transform->Find(name) : nullptr;
        // Passed on to the components and children. A new plain object inside a copy resets it to
        // false, as it has nothing of its own to match yet.
        const bool isCopy = known || members.contains("template");
        Ref<SceneObject> object;
        Within("object", path, [&] {
            object = known ? known->sceneObject.Get() : NewObject(name, from, parent);
            // Runs after the template was copied, so values written here replace those of the
            // template.
            for (const auto& member : members) {
                Within("member", member.key(), [&] { ReadProperty(*object, member.key(), member.value()); });
            }
            if (const json::value* components = members.if_contains("components")) {
                for (const json::value& one : ListOf(*components)) MakeComponent(one, *object, path, isCopy);
            }
        });
        if (const json::value* children = members.if_contains("children")) {
            // Outside the Within above, because each child reports its own full path; inside it,
            // errors would repeat every parent.
            for (const json::value& child : ListOf(*children)) MakeObject(child, object.Get(), path, isCopy);
        }
        return object;
    }

    Ref<SceneObject> NewObject(const std::string& name, const json::value& from, SceneObject* parent) const {
        if (!from.get_object().contains("template")) return Lifecycle::MakeObject(name, parent);

        const std::string path = RequiredText(from, "template");
        const auto* source = FindAsset(path, *shapeOf<SceneObject*>).As<SceneObject*>();
        if (!source) throw JsonError(fmt::format("there is no template at \"{}\"", path));
        const Ref<SceneObject> copy = CopyTree(*source, parent);
        // The copy carries the source's name, but the entry's own name is the one that paths and
        // later matches go by.
        copy->name = name;
        return copy;
    }

    void MakeComponent(const json::value& from, SceneObject& object, const std::string& path, bool inCopy) {
        const std::string type = Within("component", "", [&] { return RequiredText(from, "type"); });
        // In a copy, a type that is already there is changed and not added again. Elsewhere each
        // entry adds a component, even when two have the same type.
        Component* known = inCopy ? object.Get(type) : nullptr;
        _unfilled.push_back({known ? known : object.Add(type), from.get_object(), type, path});
    }

    void Fill(const Unfilled& unfilled) const {
        const JsonRules rules{.strict = true, .resolve = std::bind_front(&TemplateReader::Resolve, this)};
        Component& component = *unfilled.component;
        const TypeInfo& type = TypeOf(static_cast<Object&>(component));
        // A copy, since members are taken out one by one as they are handled and the rest goes to
        // FromJson.
        json::object members = unfilled.members;
        members.erase("type");
        // As "type" names the class, a field that is itself called type is written "type_":
        // {"type": "Door", "type_": "oak"} leaves {"type": "oak"} for FromJson. The value is taken
        // by copy, because the insertion may move the members.
        Take(members, "type_", [&](json::value own) { members["type"] = std::move(own); });

        if (auto* foreign = dynamic_cast<ForeignComponent*>(&component)) {
            // The component itself lists these fields with their shapes, so they are set through
            // it and removed before the described fields are read.
            for (const ForeignComponent::Field& field : foreign->Fields()) {
                Take(members, field.name, [&](const json::value& from) {
                    foreign->SetField(field.name, ValueFromJson(from, *field.shape, rules));
                });
            }
        }
        // Goes through SetEnabled, unless the class describes a field of that name, which FromJson
        // then fills.
        if (!type.FindField("enabled")) {
            Take(members, "enabled", [&](const json::value& from) { component.SetEnabled(engine::Read<bool>(from)); });
        }
        FromJson(members, type, type.AddressOf(component), rules);
    }

    template <class Use>
    static void Take(json::object& members, std::string_view name, Use use) {
        const json::value* member = members.if_contains(name);
        if (!member) return;
        // Used before it is erased, as the pointer leads into the members. A missing member is
        // simply left alone.
        Within("member", name, [&] { use(*member); });
        members.erase(name);
    }

    // Turns a reference in a field into a value, trying the template's own tree before the assets.
    // "Body/Arm" gives the first part there that the field takes. "Body/Arm:Light" is first tried
    // whole as a path, then split at the last colon to get the Light on Body/Arm. ":Light" has an
    // empty path, which means the root.
    Value Resolve(std::string_view reference, const Shape& shape) const {
        if (const Transform* named = _root->transform->Find(reference)) {
            if (Value part = PartFor(*named->sceneObject, shape); !part.IsNone()) return part;
        }
        if (const size_t colon = reference.rfind(':'); colon != reference.npos) {
            const Transform* named = _root->transform->Find(reference.substr(0, colon));
            const std::string_view type = reference.substr(colon + 1);
            if (named && type == "SceneObject") return named->sceneObject.Get();
            if (Component* component = named ? named->sceneObject->Get(type) : nullptr) return component;
        }
        if (Value asset = FindAsset(reference, shape); !asset.IsNone()) return asset;
        throw JsonError(fmt::format("there is no {} at \"{}\"", NameOf(*shape.type), reference));
    }

    // Another template also stands for the components of its root.
    Value FindAsset(std::string_view path, const Shape& shape) const {
        // Serves both as the test during the search and to make the result, so an asset that was
        // accepted also yields a value.
        const auto valueOf = [&shape](EngineObject& asset) {
            if (auto* other = dynamic_cast<SceneObject*>(&asset)) return PartFor(*other, shape);
            return Takes(shape, &asset) ? Value(&asset) : Value();
        };
        const auto fits = [&](EngineObject& asset) { return !valueOf(asset).IsNone(); };
        // With a file the search goes through that file; for a template from plain text it goes
        // straight to the store.
        EngineObject* asset = _file ? _file->Find(path, fits) : Assets::Load(path, fits);
        return asset ? valueOf(*asset) : Value();
    }

    AssetFile* _file;
    // Set once the first pass is over. Resolve depends on it and so may only be called while
    // filling; FindAsset doesn't, and is used in both passes.
    Ref<SceneObject> _root;
    std::vector<Unfilled> _unfilled;
};

Ref<EngineObject> LoadTemplate(AssetFile& file) {
    return TemplateReader(&file).Read(ParseJson(AsText(file.bytes)));
}

Ref<EngineObject> LoadScene(AssetFile& file) {
    const json::value parsed = ParseJson(AsText(file.bytes));
    const json::object* members = parsed.if_object();
    // Exactly one member is allowed, so a stray one beside "objects" is an error too.
    if (!members || members->size() != 1 || !members->contains("objects")) {
        throw JsonError("a scene is an object with the one member \"objects\"");
    }

    const auto scene = MakeRef<SceneFile>();
    for (const json::value& root : ListOf(members->at("objects"))) {
        // Each root gets a reader of its own, so paths in its fields are looked up in that root's
        // tree and not in its neighbours.
        scene->roots.push_back(TemplateReader(&file).Read(root));
    }
    return scene;
}

}  // namespace

Ref<SceneObject> MakeTemplate(std::string_view json) {
    // Without a file nothing is published, and assets are looked up in the store.
    return TemplateReader().Read(ParseJson(json));
}

void AddTemplateLoaders() {
    Assets::AddLoader({".template", LoadTemplate, Lifecycle::DestroyNow});
    Assets::AddLoader({".scene", LoadScene});
}

}  // namespace engine
