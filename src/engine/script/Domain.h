#pragma once

#include "engine/core/io/Bytes.h"
#include "engine/core/types/Shape.h"
#include "engine/script/Overrides.h"
#include "engine/script/ScriptClass.h"

#include <chrono>
#include <memory>

namespace engine {

class ScriptLink;

namespace script {

struct Offer;

// A class that scripts may derive from.
struct NativeBase {
    struct Constructor {
        std::span<const Shape* const> parameters;
        ScriptLink* (*makeAdaptor)(const Value* arguments);
    };

    const TypeInfo* type;
    std::vector<Constructor> constructors;
    std::vector<Overridable> overridable;
};

template <class Adaptor, class... Parameters>
NativeBase::Constructor ConstructorOf(void (*)(Parameters...)) {
    return {detail::shapesOf<Parameters...>, [](const Value* arguments) {
                ScriptLink* made = nullptr;
                const auto make = [&](Parameters... given) { made = new Adaptor(static_cast<Parameters&&>(given)...); };
                CallWithValues<Parameters...>(make, arguments);
                return made;
            }};
}

}  // namespace script

// The game's script code, and all that it can reach of the native side. docs/binding.md tells how that is offered.
//
// It is filled, compiled once, and from then on used from any thread. It is made and ended on the main thread, and
// ends only when no script runs. Script objects and callbacks that native code still holds then stay safe to use:
// they have no script side any more.
class Domain {
public:
    // Scripts can derive from Component, Steps and WaitCondition from the start.
    Domain();
    ~Domain();

    // Offering costs next to nothing: only what the script text names, or can get hold of, is ever registered.
    void AddListedTypes();  // all that Types knows by the time of Compile
    template <class... T>
    void AddType();  // described classes with their statics, and enumerations

    // Scripts may derive from T as Base::T; see Adaptor.h. Throws, naming T, when it has an adaptor already.
    // Each of the Constructors, such as void(int, float), is a `super(…)`; without any there is the one without
    // arguments.
    template <class T, class Adaptor, class... Constructors>
    void AddBase();

    // The class by which scripts know all native dictionaries (see ContainerAccess), and of which they make their own.
    // T has Values for keys and elements. Without it they are Maps.
    template <class T>
    void AddDictionary(std::string_view name) {
        AddDictionary(name, *shapeOf<T>, []() -> std::shared_ptr<void> { return std::make_shared<T>(); });
    }

    // Gives a name to the callback type std::function<Signature>. One without a name can be handed over all the same,
    // as a function, a lambda or a funcdef that the script declares.
    template <class Signature>
    void AddCallback(std::string_view name);

    // What a script's Log::Info does in place of writing the value's text to the log.
    void RedirectLog(std::function<void(const Value&)> write);

    // A zip of .as files, in place of all earlier text. Throws ScriptError when it is damaged or has none.
    // Who loads a package has checked its signature.
    void Load(ByteSpan package);
    void AddSource(std::string fileName, std::string text);

    // All that is offered so far, as script declarations. With a word: the types, and the members, whose names hold it
    // in any case. Descriptions don't know what parameters are called, so that is read from the text of C++ headers.
    std::string Reference(std::string_view word = {}, std::string_view headers = {});

    // Compiles the text and gives its variables their first values. Throws ScriptError with file, line and message, a
    // ScriptTextError when the text is wrong; other text may be tried then. After a success nothing more can be added
    // or loaded, and the compiler's warnings are in the log.
    //
    // Code of an earlier run spares the compiler. It must come from this very program, with the same text and offer:
    // the machine trusts each byte of it blindly. Returns whether it was of use.
    //
    // `beforeStart` is called when all is ready, and what follows runs script code.
    bool Compile(ByteSpan code = {}, const std::function<void()>& beforeStart = {});
    bool Compiled() const { return _program != nullptr; }

    // What a later run may give to Compile.
    Bytes Code() const;

    // Points and "::" are the same. Null when there is neither such a class nor such a namespace.
    const ScriptClass* FindClass(std::string_view fullName) const;

    // The native half of a new script object. Throws ScriptError when no constructor takes the arguments.
    Ref<Object> Make(std::string_view className, std::span<const Value> arguments = {});

    // Null for an object that is no script object's native half.
    static const ScriptClass* ClassOf(const Object& object);

    // As Value::ToText, but a script object tells its own.
    static std::string TextOf(const Value& value);

    // Of the scripts running on this thread, a line for each call, the innermost first; "" without one.
    static std::string StackTrace();

    // Ends each call into a script that is running now, with a ScriptError that no script can catch. Any thread.
    static void StopScripts();

    // How long destructors may run when a domain ends. Then they are stopped, and what is left ends without them.
    static inline std::chrono::seconds timeForDestructors{1};

    // For the frame's end, in all domains: looks a little for script objects that only hold each other, and ends these.
    static void CollectGarbage();

    // Makes the next collection find all cycles, which takes longer. The engine asks for it at a change of scene.
    static void CollectCyclesSoon();

private:
    script::Offer& OpenOffer();
    void Add(const TypeInfo& type);
    void Add(const Shape& enumeration);
    void AddBase(script::NativeBase base);
    void AddDictionary(std::string_view name, const Shape& shape, std::shared_ptr<void> (*make)());
    void AddCallback(std::string_view name, const Shape& callback);

    std::unique_ptr<script::Offer> _offer;
    std::unique_ptr<script::Program> _program;
};

template <class... T>
void Domain::AddType() {
    const auto add = [this]<class One>(std::type_identity<One>) {
        if constexpr (std::is_enum_v<One>) {
            this->Add(*shapeOf<One>);
        } else {
            this->Add(TypeOf<One>());
        }
    };
    (add(std::type_identity<T>()), ...);
}

template <class T, class Adaptor, class... Constructors>
void Domain::AddBase() {
    static_assert(std::derived_from<Adaptor, T>);
    if constexpr (sizeof...(Constructors) == 0) {
        AddBase<T, Adaptor, void()>();
    } else {
        script::NativeBase base{&TypeOf<T>(), {script::ConstructorOf<Adaptor>(static_cast<Constructors*>(nullptr))...}};
        script::ListOverrides<T, Adaptor>(base.overridable);
        AddBase(std::move(base));
    }
}

template <class Signature>
void Domain::AddCallback(std::string_view name) {
    AddCallback(name, *shapeOf<std::function<Signature>>);
}

}  // namespace engine
