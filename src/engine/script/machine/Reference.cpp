#include "engine/script/machine/Reference.h"

#include "engine/core/types/TypeArgument.h"
#include "engine/script/SceneAdaptors.h"
#include "engine/script/machine/Binder.h"
#include "engine/script/machine/CallbackObject.h"
#include "engine/script/machine/Declarations.h"
#include "engine/script/machine/library/Library.h"
#include "engine/text/Text.h"

#include <fmt/format.h>

namespace engine::script {
namespace {

constexpr std::string_view referenceLegend =
    R"(// What scripts can use; docs/scripts.md tells how. A class has the members of its bases too.
// A parameter with `=` may be left out. `static` members are written Class::member. `virtual` ones may be overridden.
// `void(int)@` takes a function of that signature. An Event has Add(handler), Remove(handler) and
// Clear().

)";

// A class, enumeration or namespace.
struct Section {
    struct Line {
        std::string name, text;
    };

    void Add(std::string_view name, std::string text) {
        const bool isTwin = text.find(CallbackObject::name) != text.npos;
        if (!isTwin && std::ranges::count(lines, text, &Line::text) == 0) {
            lines.push_back({std::string(name), std::move(text)});
        }
    }

    std::string heading;  // none for what stands outside of any
    std::vector<Line> lines;
};

std::string Commented(std::string text, const std::vector<std::string>& remarks) {
    return remarks.empty() ? text : fmt::format("{}  // {}", text, fmt::join(remarks, "; "));
}

}  // namespace

class Reference {
public:
    Reference(const Offer& offer, std::string_view headers) : _offer(offer), _declarations(headers) {
        RegisterLibrary(_machine, _words, offer);
        AddLibrary();
        _binder.emplace(_machine, _words, offer);
        _binder->Bind();
        for (const NativeType* type : _binder->_classes) AddClass(*type);
        for (const auto& [id, name] : _binder->_enumerations) AddEnumeration(name);
        for (const auto& [name, shape] : offer.callbacks) AddCallback(name, *shape);
    }

    std::string Text(std::string_view word) const {
        const auto matches = [wanted = ToLower(word)](std::string_view name) {
            return ToLower(name).find(wanted) != std::string::npos;
        };
        std::string text;
        for (const auto& [name, section] : _sections) {
            const bool whole = matches(name), outside = section.heading.empty();
            std::string body;
            for (const auto& line : section.lines) {
                if (whole || matches(line.name)) body += fmt::format("{}{}\n", outside ? "" : "    ", line.text);
            }
            if (!whole && body.empty()) continue;
            text += outside ? body + "\n" : fmt::format("{}\n{}}}\n\n", section.heading, body);
        }
        return word.empty() ? std::string(referenceLegend) + text : text;
    }

private:
    using Member = Binder::Member;

    std::string Readable(std::string_view declaration) const { return Binder::Tidy(_machine.Readable(declaration)); }

    static bool IsShown(const asIScriptFunction& function) { return function.GetAccessMask() != unlisted; }

    // Strings, vectors, lists and their kind have no description, so the script engine is asked.
    void AddLibrary() {
        asIScriptEngine& engine = _machine.Engine();
        for (asUINT i = 0; i < engine.GetObjectTypeCount(); ++i) {
            const asITypeInfo& type = *engine.GetObjectTypeByIndex(i);
            if (!*type.GetNamespace()) AddLibraryType(type);
        }
        for (asUINT i = 0; i < engine.GetGlobalFunctionCount(); ++i) {
            const asIScriptFunction& function = *engine.GetGlobalFunctionByIndex(i);
            if (!IsShown(function)) continue;
            const std::string space = function.GetNamespace();
            Section& section = _sections[space];
            if (section.heading.empty() && !space.empty()) section.heading = fmt::format("namespace {} {{", space);
            const bool inClass = section.heading.starts_with("class");
            section.Add(function.GetName(),
                        fmt::format("{}{};", inClass ? "static " : "", function.GetDeclaration(false)));
        }
    }

    void AddLibraryType(const asITypeInfo& type) {
        const std::string name = type.GetName();
        Section& section = _sections[name];
        section.heading = fmt::format("class {}{} {{", name, type.GetSubTypeCount() > 0 ? "<T>" : "");
        const auto addConstructor = [&](const asIScriptFunction& function) {
            const std::string_view declaration = function.GetDeclaration(false);
            section.Add(name, fmt::format("{}{};", name, declaration.substr(declaration.find('('))));
        };
        for (asUINT i = 0; i < type.GetFactoryCount() && type.GetSubTypeCount() == 0; ++i) {
            addConstructor(*type.GetFactoryByIndex(i));
        }
        for (asUINT i = 0; i < type.GetBehaviourCount(); ++i) {
            asEBehaviours kind{};
            const asIScriptFunction* function = type.GetBehaviourByIndex(i, &kind);
            if (kind == asBEHAVE_CONSTRUCT && (type.GetFlags() & asOBJ_VALUE)) addConstructor(*function);
        }
        for (asUINT i = 0; i < type.GetPropertyCount(); ++i) {
            const std::string_view declaration = type.GetPropertyDeclaration(i);
            section.Add(declaration.substr(declaration.rfind(' ') + 1), fmt::format("{};", declaration));
        }
        for (asUINT i = 0; i < type.GetMethodCount(); ++i) {
            const asIScriptFunction& method = *type.GetMethodByIndex(i);
            if (std::string_view(method.GetName()).ends_with("Cast")) continue;
            section.Add(method.GetName(), fmt::format("{};", method.GetDeclaration(false, false, true)));
        }
    }

    const NativeBase* BaseFor(const TypeInfo& type) const {
        const auto found = std::ranges::find(_offer.bases, &type, &NativeBase::type);
        return found == _offer.bases.end() ? nullptr : &*found;
    }

    // A template such as Singleton<T> is shown as part of the class that derives from it.
    static bool IsFoldedIn(const TypeInfo& type) {
        return type.Name().find('<') != std::string_view::npos && !Types::Find(type.Name());
    }

    void ListBases(const TypeInfo& type, std::vector<std::string>& shown, std::vector<const TypeInfo*>& folded) {
        folded.push_back(&type);
        for (const TypeInfo::Base& base : type.Own().bases) {
            const NativeType* known = _machine.Values().FindNative(*base.type->Own().id);
            known && !IsFoldedIn(*base.type) ? shown.push_back(Readable(known->name))
                                             : ListBases(*base.type, shown, folded);
        }
    }

    void AddClass(const NativeType& type) {
        if (type.info && IsFoldedIn(*type.info)) return;
        const std::string name = Readable(type.name);
        Section& section = _sections[name];
        if (!type.info) {
            section.heading = fmt::format("class {} {{  // can only be passed on", name);
            return;
        }

        std::vector<std::string> bases;
        std::vector<const TypeInfo*> own;
        ListBases(*type.info, bases, own);
        const NativeBase* base = BaseFor(*type.info);
        section.heading = fmt::format("class {}{}{} {{", name, bases.empty() ? "" : " : ", fmt::join(bases, ", "));
        if (base) section.heading += fmt::format("  // derive from Base::{}", name);

        const std::string simpleName = name.substr(name.rfind(':') + 1);
        for (const Member& made : _binder->ConstructorsOf(type)) {
            if (made.method && made.parameters.size() < made.method->parameters.size()) continue;
            const auto parameters = made.method ? Named(made.parameters, *made.method) : made.parameters;
            section.Add(simpleName, Readable(fmt::format("{}({});", simpleName, fmt::join(parameters, ", "))));
        }
        if (base) AddForHeirs(section, *base);

        std::vector<Member> members = _binder->MembersOf(*type.info, base);
        std::erase_if(members, [&](const Member& member) {
            const bool forHeirs = member.overridable || !member.isPublic;
            return member.leftOut > 0 || member.isCommon || (!forHeirs && std::ranges::count(own, member.owner) == 0);
        });
        std::ranges::stable_sort(members, {}, [](const Member& member) {
            return std::pair(member.method != nullptr,
                             member.method ? static_cast<const void*>(member.method) : member.field);
        });
        for (const Member& member : members)
            member.method ? AddMethod(section, member) : AddField(section, member, members);
    }

    void AddForHeirs(Section& section, const NativeBase& base) {
        for (const auto& constructor : base.constructors) {
            const auto parameters = _binder->Declare(constructor.parameters, Binder::Role::Parameter);
            if (parameters.empty() && base.constructors.size() == 1) continue;
            const MethodInfo declared{
                .name = PlainName(*base.type), .parameters = constructor.parameters, .owner = base.type};
            section.Add("super", Readable(fmt::format("super({});", fmt::join(Named(parameters, declared), ", "))));
        }
        if (!base.type->Is(TypeOf<Component>())) return;
        for (const std::string_view callback : componentCallbacks) {
            section.Add(callback.substr(0, callback.find('(')),
                        fmt::format("virtual void {};  // without `override`", callback));
        }
    }

    // What a declaration leaves unsaid: "List of int".
    std::string Contents(const Shape& shape) {
        if (shape.kind == ShapeKind::Optional) return Contents(*shape.element) + " or none";
        if (shape.kind == ShapeKind::List) return "List of " + Contents(*shape.element);
        if (shape.kind == ShapeKind::Map) {
            const std::string name = IsDictionary(shape) && _offer.dictionary.shape ? _offer.dictionaryName : "Map";
            return fmt::format("{} from {} to {}", name, Contents(*shape.key), Contents(*shape.element));
        }
        std::string name = _binder->DeclareHeld(shape, Binder::Role::Result);
        if (name.ends_with('@')) name.pop_back();
        return name;
    }

    void Remark(std::vector<std::string>& remarks, std::string_view prefix, const Shape& shape) {
        const bool unsaid =
            shape.kind == ShapeKind::List || shape.kind == ShapeKind::Map || shape.kind == ShapeKind::Optional;
        if (unsaid) remarks.push_back(Readable(fmt::format("{}{}", prefix, Contents(shape))));
    }

    // A callback's name may be that of a stranger with the same signature. But an override must use it.
    std::string Spelled(const std::string& declared, const Member& member) const {
        for (const auto& [signature, name] : _binder->_callbacks) {
            if (!member.overridable && declared.starts_with(name) && declared == name + "@") return signature + "@";
        }
        return declared;
    }

    // Without scope and template arguments.
    static std::string_view PlainName(const TypeInfo& type) {
        return type.SimpleName().substr(0, type.SimpleName().find('<'));
    }

    // Each type with its name and default value.
    std::vector<std::string> Named(std::vector<std::string> parameters, const MethodInfo& method) const {
        auto declared = _declarations.Find(PlainName(*method.owner), method.name, parameters);
        for (size_t i = 0; i < parameters.size(); ++i) {
            auto& [typeWords, name, fallback] = declared[i];
            // C++ finds an enumeration by its simple name, where scripts need the whole.
            if (const size_t end = fallback.rfind("::"); end != fallback.npos) fallback.replace(0, end, parameters[i]);
            if (!name.empty()) parameters[i] += " " + _words.Spell(name);
            // The method may seem to take fewer arguments because an overload does.
            if (method.Takes(i) && !fallback.empty()) parameters[i] += " = " + fallback;
        }
        return parameters;
    }

    static std::string Qualifiers(const Member& member) {
        return fmt::format("{}{}{}", member.isPublic ? "" : "protected ", member.isStatic ? "static " : "",
                           member.overridable ? "virtual " : "");
    }

    void AddMethod(Section& section, const Member& member) {
        const MethodInfo& method = *member.method;
        const bool typed = !method.parameters.empty() && method.parameters[0] == shapeOf<TypeArgument>;
        std::vector<std::string> parameters, remarks;
        Remark(remarks, "gives ", *method.result);
        for (size_t i = 0; i < member.parameters.size(); ++i) {
            parameters.push_back(Spelled(member.parameters[i], member));
            Remark(remarks, "takes ", *method.parameters[i]);
        }
        parameters = Named(std::move(parameters), method);
        if (typed) parameters.erase(parameters.begin());
        const bool givesT =
            typed && (method.result->kind == ShapeKind::Object || method.result->kind == ShapeKind::Any);
        const std::string declaration =
            fmt::format("{}{} {}{}({}){};", Qualifiers(member), givesT ? "T@" : Spelled(member.result, member),
                        member.name, typed ? "<T>" : "", fmt::join(parameters, ", "), member.Traits());
        section.Add(member.name, Commented(Readable(declaration), remarks));
    }

    // One line for all of its accessors.
    void AddField(Section& section, const Member& member, const std::vector<Member>& members) {
        const auto changesIt = [&](const Member& other) { return other.field == member.field && !other.isConst; };
        const bool writable = std::ranges::any_of(members, changesIt);
        const bool hasWritableTwin = member.isConst && std::ranges::any_of(members, [&](const Member& other) {
                                         return changesIt(other) && other.name == member.name;
                                     });
        if (!member.name.starts_with("get_") || hasWritableTwin) return;

        std::string type = Spelled(member.result, member);
        const bool isEvent = member.field->shape->kind == ShapeKind::Event;
        if (type.starts_with("const ") && !type.ends_with('@')) type.erase(0, type.find(' ') + 1);
        if (isEvent) type.pop_back();
        std::vector<std::string> remarks;
        Remark(remarks, "", *member.field->shape);
        if (!writable && !isEvent) remarks.push_back("read only");
        const std::string name = member.name.substr(4);
        section.Add(name, Commented(Readable(fmt::format("{}{} {};", Qualifiers(member), type, name)), remarks));
    }

    void AddEnumeration(const std::string& name) {
        asIScriptEngine& engine = _machine.Engine();
        const asITypeInfo& type = *engine.GetTypeInfoByDecl(name.c_str());
        Section& section = _sections[Readable(name)];
        section.heading = fmt::format("enum {} {{", Readable(name));
        for (asUINT i = 0; i < type.GetEnumValueCount(); ++i) {
            int value = 0;
            const char* enumerator = type.GetEnumValueByIndex(i, &value);
            section.Add(enumerator, fmt::format("{} = {},", enumerator, value));
        }
    }

    void AddCallback(const std::string& name, const Shape& shape) {
        const auto parameters = _binder->Declare(shape.parameters, Binder::Role::Given);
        _sections[""].Add(
            name, Readable(fmt::format("funcdef {} {}({});", _binder->Declare(*shape.element, Binder::Role::Answer),
                                       _binder->Qualify(name), fmt::join(parameters, ", "))));
    }

    const Offer& _offer;
    const Declarations _declarations;
    Machine _machine;
    const Words _words = Words::All(_machine.Engine());
    std::optional<Binder> _binder;  // made after the library, whose names it must not claim
    std::map<std::string, Section> _sections;
};

std::string WriteReference(const Offer& offer, std::string_view word, std::string_view headers) {
    return Reference(offer, headers).Text(word);
}

}  // namespace engine::script
