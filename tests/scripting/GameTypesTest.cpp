// Tries all that is described, so that a new description is covered without a test of its own.

#include "scripting/GameTypes.h"

#include "ScriptingTest.h"
#include "boot/BootTypes.h"
#include "engine/core/NumberKinds.h"
#include "engine/core/types/TypeOf.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"
#include "engine/script/machine/Access.h"
#include "engine/script/machine/ContainerView.h"
#include "engine/script/machine/Words.h"
#include "engine/text/Text.h"
#include "foundation/text/Split.h"
#include "map/framework/core/LodEntity.h"
#include "platform/android/AndroidStandIn.h"
#include "support/Tables.h"

#include <fmt/format.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <regex>

namespace game {
namespace {

using engine::MethodInfo;
using engine::Shape;
using engine::ShapeKind;
using engine::TypeInfo;
using engine::Types;
using engine::ValueKind;

// Each type as a base, and each member as a static one and behind a point.
std::string AllNames() {
    engine::script::Machine machine;
    const engine::script::Words words(machine.Engine(), {});
    std::string text;
    const auto add = [&](std::string_view type, const auto& members) {
        const size_t cut = type.rfind('.', type.find('<')) + 1;
        const std::string name = words.Spell(type.substr(cut));
        text += fmt::format("Base::{}{}\n", engine::ReplaceAll(type.substr(0, cut), ".", "::"), name);
        for (const auto& member : members) text += fmt::format("{0}::{1}.{1}\n", name, words.Spell(member.name));
    };
    for (const TypeInfo* type : Types::All()) {
        add(type->Name(), type->Fields());
        add(type->Name(), type->Methods());
    }
    for (const Shape* shape : Types::Enumerations()) add(engine::NameOf(*shape->type), shape->enumerators);
    return text;
}

// Adds the enumerations that a variable of that shape may hold.
void Collect(const Shape* shape, std::map<std::string, const Shape*>& enumerations) {
    if (!shape) return;
    if (shape->kind == ShapeKind::Enum) enumerations.emplace(engine::NameOf(*shape->type), shape);
    for (const Shape* part : {shape->element, shape->key}) Collect(part, enumerations);
    for (const Shape* parameter : shape->parameters) Collect(parameter, enumerations);
}

using GameTypesTest = ScriptingTest;

TEST_F(GameTypesTest, EveryDescribedEnumerationIsListed) {
    AddGameTypes();
    AddBootTypes();
    std::map<std::string, const Shape*> described;
    for (const TypeInfo* type : Types::All()) {
        for (const auto& field : type->Own().fields) Collect(field.shape, described);
        for (const MethodInfo& method : type->Own().methods) {
            Collect(method.result, described);
            for (const Shape* parameter : method.parameters) Collect(parameter, described);
        }
    }
    ASSERT_GT(described.size(), 200u);
    for (const Shape* listed : Types::Enumerations()) described.erase(engine::NameOf(*listed->type));
    EXPECT_THAT(described, testing::IsEmpty());
}

// Another value than the usual one, for fields by which records are told apart; none for the others.
Value Unusual(const Shape& shape) {
    if (shape.plain == ValueKind::Text) return "other";
    if (shape.kind != ShapeKind::Record || !shape.record().Own().makeRecord) {
        const Value one = engine::NumberAs(shape.plain, 1);
        return shape.kind == ShapeKind::Plain && shape.Accepts(one) ? one : Value();
    }
    const Value record = shape.record().Make();
    for (const auto& field : shape.record().Fields()) {
        const Value other = field.isStatic || !field.Writable() ? Value() : Unusual(*field.shape);
        if (!other.IsNone()) shape.record().Set(shape.record().AddressOf(record), field, other);
    }
    return record;
}

// Else a map would not find its keys.
TEST_F(GameTypesTest, EqualRecordsHaveTheSameHash) {
    AddGameTypes();
    int compared = 0;
    for (const TypeInfo* type : Types::All()) {
        if (!type->Own().makeRecord || !type->Own().copyRecord) continue;
        const Value record = type->Make();
        for (const auto& field : type->Fields()) {
            const Value other = field.isStatic || !field.Writable() ? Value() : Unusual(*field.shape);
            if (other.IsNone()) continue;
            const Value changed = MakeRef<engine::RecordBox>(*record.If<engine::RecordBox>());
            type->Set(type->AddressOf(changed), field, other);
            if (changed == record) EXPECT_EQ(changed.Hash(), record.Hash()) << type->Name() << '.' << field.name;
            ++compared;
        }
    }
    EXPECT_GT(compared, 300);
}

// What the text names is registered, and a base class is generated for each adapter.
TEST_F(GameTypesTest, EveryTypeAndMemberCanBeBound) {
    AddGameTypes();
    AddBootTypes();
    const std::string names = AllNames();
    ASSERT_NE(names.find(".TryConnect\n"), names.npos);

    // The body of a mixin that no class uses is read but never compiled.
    EXPECT_EQ(support::FailureOf([&] { Compile("mixin class Unused { void F() { " + names + "} }"); }), "");
}

// Calls methods through the checks that scripts pass, with nulls and zeros. Exceptions are what they should answer.
class CarelessCaller {
public:
    // First with every handle null, then with one null at a time, then with none but those in lists.
    void Try(const TypeInfo& type, const MethodInfo& method) {
        const int count = std::ssize(method.parameters);
        for (int null = -1; null <= count; ++null) {
            if (null >= 0 && null < count && !Plain(*method.parameters[null]).IsNone()) continue;
            try {
                const Value self = method.isStatic ? Value() : InstanceOf(type);
                if (!method.isStatic && self.IsNone()) return;
                std::vector<Value> arguments;
                for (int i = 0; const Shape* parameter : method.parameters) {
                    arguments.push_back(null < 0 || i++ == null ? Plain(*parameter) : Filled(*parameter));
                }
                Keep(engine::script::Calling(type, {&method})(HandleOf(self).Get(), arguments));
                ++calls;
            } catch (const std::exception&) {
            }
        }
    }

    // The objects that it has made for its calls go with the next frame; else each frame would run thousands.
    void TidyUp() {
        for (SceneObject* object : std::exchange(_made, {})) engine::World::Destroy(object);
    }

    int calls = 0;  // that have returned

    // A value for a parameter; for an object, preferably one that `make` gives.
    Value Filled(const Shape& shape) {
        if (shape.kind == ShapeKind::Callback) {
            return engine::Callback([&shape](std::span<const Value>) { return Plain(*shape.element); });
        }
        if (shape.kind == ShapeKind::List) return MakeRef<engine::List>(std::vector{Plain(*shape.element)});
        if (shape.kind != ShapeKind::Object && shape.kind != ShapeKind::Row) return Plain(shape);
        if (*shape.type == typeid(engine::List)) return MakeRef<engine::List>();
        if (*shape.type == typeid(engine::Map)) return MakeRef<engine::Map>();
        const TypeInfo* type = Types::Find(*shape.type);
        return type ? InstanceOf(*type) : Value();
    }
    std::function<Value(const TypeInfo&)> make;

private:
    static Value Plain(const Shape& shape) {
        if (shape.kind == ShapeKind::Enum) return 0;
        if (shape.kind == ShapeKind::Record && shape.record().Own().makeRecord) return shape.record().Make();
        if (shape.kind != ShapeKind::Plain) return {};
        // The text is harmless as a host and as a path.
        const Value samples[] = {false,
                                 0,
                                 int64_t(),
                                 0.0f,
                                 0.0,
                                 "127.0.0.1",
                                 Bytes(),
                                 Vector2(),
                                 Vector3(),
                                 engine::Vector4(),
                                 engine::Quaternion(),
                                 engine::Colour()};
        return *std::ranges::find(samples, shape.plain, &Value::Kind);
    }

    SceneObject* NewObject() { return _made.emplace_back(engine::World::Create()); }

    // As a script could come by one: made, or given by a static method or an earlier call.
    Value InstanceOf(const TypeInfo& type) {
        if (const Value made = make ? make(type) : Value(); !made.IsNone()) return made;
        if (&type == &engine::TypeOf<SceneObject>()) return NewObject();
        if (&type == &engine::TypeOf<Transform>()) return NewObject()->transform.Get();
        if (type.Is(engine::TypeOf<Component>()) && type.Own().makeObject) return NewObject()->Add(type);
        if (const Value kept = Kept(type); !kept.IsNone()) return kept;
        for (const MethodInfo& method : type.Methods()) {
            if (method.isStatic && method.isPublic && method.parameters.empty()) {
                const Shape* result = method.result->kind == ShapeKind::List ? method.result->element : method.result;
                if (result->type && *result->type == *type.Own().id) Keep(type.Call(nullptr, method, {}));
            }
        }
        const Value given = Kept(type);
        return given.IsNone() && engine::script::MayBeMade(type) ? Value(type.Make()) : given;
    }

    void Keep(const Value& result) {
        if (const auto* list = result.If<engine::List>(); list && !list->items.empty())
            return Keep(list->items.front());
        if (result.Kind() != ValueKind::Object && result.Kind() != ValueKind::Row) return;

        // One of each class is enough, and all are searched for each argument.
        const auto [place, isNew] = _placeOfClass.try_emplace(result.TypeName(), _kept.size());
        if (isNew) _kept.emplace_back();
        if (_kept[place->second].IsNone()) _kept[place->second] = result;
    }

    Value Kept(const TypeInfo& type) const {
        const auto found = std::ranges::find_if(_kept, [&](const Value& kept) { return type.AddressOf(kept); });
        return found == _kept.end() ? Value() : *found;
    }

    static Ref<Object> HandleOf(const Value& value) {
        if (const auto* row = value.If<engine::RowPointer>()) return MakeRef<engine::script::RowBox>(*row);
        return value.If<Object>();
    }

    std::vector<Weak<SceneObject>> _made;
    std::vector<Value> _kept;
    std::map<std::string, size_t> _placeOfClass;
};

// For each native base a script class that overrides all that the reference calls virtual. The overrides only note that
// they were reached.
struct Heirs {
    struct Heir {
        std::string name;
        std::vector<std::pair<std::string, size_t>> members;  // with their number of parameters
    };

    explicit Heirs(const std::string& reference) {
        static const std::regex heading(R"(^class .* // derive from Base::(\S+))");
        static const std::regex overridable(R"( virtual (.+ )(\w+)\((.*)\)( const)?;(?!  // without))");
        bool inHeir = false, explicitly = false;
        for (const std::string& line : Split(reference, '\n')) {
            std::smatch match;
            if (std::regex_search(line, match, heading)) {
                inHeir = true;
                explicitly = match.str(1) == "ICommunicationUpdateFacade";
                all.push_back({fmt::format("Heir{}", all.size())});
                text += fmt::format("class {} : Base::{} {{\n", all.back().name, match.str(1));
            } else if (inHeir && std::regex_search(line, match, overridable)) {
                const std::vector<std::string> types = Split(match.str(3), ',');
                all.back().members.emplace_back(match.str(2), types.size());
                std::string parameters;
                for (size_t i = 0; i < types.size(); ++i)
                    parameters += fmt::format("{}{} a{}", i ? "," : "", types[i], i);
                // Most members of one interface are found under their explicit names only.
                const bool renamed = explicitly && match.str(2) != "HandleMessage";
                text += fmt::format("{}{}{}({}){} {} {{ ++reached; {} }}\n", match.str(1),
                                    renamed ? "IUpdateFacade_" : "", match.str(2), parameters, match.str(4),
                                    renamed ? "" : "override", AnswerOf(match.str(1), reference));
            } else if (inHeir && line == "}") {
                inHeir = false;
                text += "}\n";
            }
        }
    }

    static std::string AnswerOf(const std::string& type, std::string_view reference) {
        if (type == "void ") return "";
        if (type.ends_with("@ ")) return "return null;";
        if (type == "bool ") return "return false;";
        const bool isNumber = type == "int " || type == "int64 " || type == "float ";
        const bool isEnum = reference.find(fmt::format("enum {}{{", type)) != reference.npos;
        return fmt::format("return {}({});", type, isNumber || isEnum ? "0" : "");
    }

    std::string text = "int reached;\n";
    std::vector<Heir> all;
};

// The adapters forward what they promise to.
TEST_F(GameTypesTest, EveryOverrideIsReachedFromNativeCode) {
    AddGameTypes();
    AddBootTypes();
    engine::Domain described;
    HotFixBinding::OfferAll(described);
    const Heirs heirs(described.Reference());
    ASSERT_GT(heirs.all.size(), 75u);
    Compile(heirs.text);

    const auto make = [&](const std::string& name) -> Ref<Object> {
        Ref<Object> made = domain.Make(name);
        if (!engine::RefCast<Component>(made)) return made;
        return Ref<Object>(engine::World::Create()->Add(name));  // a component belongs on an object
    };
    CarelessCaller caller;
    caller.make = [&](const TypeInfo& type) -> Value {
        if (&type == &engine::TypeOf<LodEntity>()) return MakeRef<LodEntity>(0, 1);
        for (const auto& heir : heirs.all) {
            if (type.IsObject() && engine::TypeOf(*domain.Make(heir.name)).Is(type)) return make(heir.name);
        }
        return {};
    };
    engine::StaticField reached = domain.FindClass("")->FindField("reached");
    for (const auto& [className, members] : heirs.all) {
        const TypeInfo& base = engine::TypeOf(*make(className));
        for (const auto& [name, count] : members) {
            for (const MethodInfo& method : base.Methods()) {
                if (method.name != name || method.parameters.size() != count) continue;
                const Ref<Object> heir = make(className);
                std::vector<Value> arguments;
                for (const Shape* parameter : method.parameters) arguments.push_back(caller.Filled(*parameter));
                reached.Set(0);
                const auto call = [&] { base.Call(base.AddressOf(*heir), method, arguments); };
                const std::string failure = support::FailureOf(call);
                EXPECT_GT(reached.Get().As<int>(), 0) << base.Name() << '.' << name << ": " << failure;
            }
        }
    }
}

struct Target {
    const TypeInfo* type;
    const MethodInfo* method;
};

// Shared with the child process.
struct Progress {
    size_t target;
    int calls;
};

// Some of the methods delete files, so the child is confined to a folder of its own as far as that can be done.
[[noreturn]] void TryFrom(std::span<const Target> targets, Progress& progress) {
    constexpr uid_t nobody = 65534;
    constexpr unsigned patience = 60;  // seconds for one method

    struct Game : support::EngineTest {
        using EngineTest::dataFolder;
        using EngineTest::Step;
        void TestBody() override {}
    } game;
    support::LoadDefaultTables();
    std::filesystem::current_path(game.dataFolder.Path());
    if (getuid() == 0 && (chown(".", nobody, nobody) != 0 || setuid(nobody) != 0)) _exit(1);
    InstallAndroidStandIn();
    engine::Log::toConsole = false;

    CarelessCaller caller;
    for (; progress.target < targets.size(); ++progress.target) {
        alarm(patience);
        caller.Try(*targets[progress.target].type, *targets[progress.target].method);
        game.Step();
        caller.TidyUp();
        // Hundreds of cameras would each draw all that the calls have left, in every frame.
        while (!engine::Camera::All().empty()) engine::Camera::All().back()->SetEnabled(false);
        progress.calls += std::exchange(caller.calls, 0);
    }
    _exit(0);
}

TEST(GameTypesSweep, NoMethodCrashesOnNullsAndZeros) {
    AddGameTypes();
    AddBootTypes();
    std::vector<Target> targets;
    for (const TypeInfo* type : Types::All()) {
        for (const MethodInfo& method : type->Methods()) {
            const bool endsTheProcess = method.name == "QuitGame";
            if (method.isPublic && !endsTheProcess) targets.push_back({type, &method});
        }
    }

    // A second round has the objects that the first was given.
    const std::vector<Target> round = targets;
    targets.insert(targets.end(), round.begin(), round.end());

    const support::TemporaryFolder parent;  // takes along what the children leave
    setenv("TMPDIR", parent.Path().c_str(), true);
    std::filesystem::permissions(parent.Path(), std::filesystem::perms::others_exec,
                                 std::filesystem::perm_options::add);
    auto& progress = *static_cast<Progress*>(
        mmap(nullptr, sizeof(Progress), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
    for (int crashes = 0; crashes < 40; ++crashes, ++progress.target) {
        const pid_t child = fork();
        ASSERT_GE(child, 0);
        if (child == 0) TryFrom(targets, progress);
        waitpid(child, nullptr, 0);
        if (progress.target >= targets.size()) break;
        const auto [type, method] = targets[progress.target];
        ADD_FAILURE() << type->Name() << '.' << method->name << " has ended the process";
    }
    fmt::print("{} calls of {} methods have returned\n", progress.calls, round.size());
    EXPECT_GT(progress.calls, std::ssize(targets));
}

}  // namespace
}  // namespace game
