#include "engine/scene/templates/Template.h"

#include "engine/assets/Asset.h"
#include "engine/assets/Assets.h"
#include "engine/core/json/Json.h"
#include "engine/scene/ForeignComponent.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Probe.h"

#include <thread>

namespace engine {
namespace {

using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::ThrowsMessage;

struct SkinPart {
    std::string name;
    Weak<EngineObject> part;
};
BOOST_DESCRIBE_STRUCT(SkinPart, (), (name, part))

struct SkinStyle : Object {
    int size = 0;
    BOOST_DESCRIBE_CLASS(SkinStyle, (), (size), (), ())
};

class Skin : public Probe {
public:
    void Show(int count) { Write("show" + std::to_string(count)); }
    void Hide() { Write("hide"); }
    void Flip(bool on) { Write(on ? "on" : "off"); }

    std::vector<SkinPart> parts;
    Weak<SceneObject> object;
    Weak<Skin> other;
    Weak<TextAsset> text;
    Ref<SkinStyle> style;
    float speedWhenCreated = 0;

private:
    void OnCreated() override {
        speedWhenCreated = _speed;
        Probe::OnCreated();
    }

    float _speed = 1;

    BOOST_DESCRIBE_CLASS(Skin, (Component), (parts, object, other, text, style, Show, Hide, Flip), (), (_speed))
};

// A class "Spinner" with a field "target" and a method "Spin", as a script would have it.
class Spinner : public Component, public ForeignComponent {
public:
    std::string ClassName() const override { return "Spinner"; }
    bool IsA(std::string_view name) const override { return name == "Spinner"; }
    const Shape* ParameterOf(std::string_view method) const override {
        return method == "Spin" ? shapeOf<float> : nullptr;
    }
    void CallMethod(std::string_view, std::span<const Value> arguments) override { turns += arguments[0].As<float>(); }
    std::vector<Field> Fields() const override { return {{"target", shapeOf<Transform*>}}; }
    Value GetField(std::string_view) const override { return target; }
    void SetField(std::string_view, const Value& value) override { target = value.As<Transform*>(); }
    void OnFrame() override { ADD_FAILURE() << "the script has no such method"; }

    Weak<Transform> target;
    float turns = 0;
};

struct TemplateTest : ProbeTest {
    TemplateTest() { Types::Add<Skin, SkinStyle>(); }
    ~TemplateTest() override { ForeignComponent::make = nullptr; }
};
using WorldThreads = TemplateTest;

TEST_F(TemplateTest, InstancesAreDeepCopiesThatPointIntoThemselves) {
    temporaryContent.Write("words.txt", "hello");
    temporaryContent.Write("Board.template", R"({
        "name": "Board", "layer": "UI", "tag": "Main", "position": [1, 2, 3], "scale": [2, 2, 2],
        "components": [{"type": "Skin", "_speed": 3.5, "object": "", "other": "content/title", "text": "words",
                        "style": {"size": 4}, "parts": [{"name": "t", "part": "content/title:Transform"}]}],
        "children": [
            {"name": "content", "children": [{"name": "title", "components": [{"type": "Skin", "enabled": false}]}]},
            {"name": "hidden", "active": false, "components": [{"type": "Skin"}]}]})");
    const SceneObject* source = Assets::Load<SceneObject>("Board");
    ASSERT_TRUE(source);
    EXPECT_EQ(Journal(), "");
    EXPECT_EQ(World::Find("Board"), nullptr);
    EXPECT_EQ(source->AllBelow<Skin>().size(), 2u);

    Transform* parent = World::Create()->transform;
    parent->SetPosition({10, 0, 0});
    SceneObject* board = World::Copy(*source, parent);
    EXPECT_EQ(Journal(), "Board(Clone).created title.created Board(Clone).enabled");
    EXPECT_EQ(board->layer, Layers::UI);
    EXPECT_EQ(board->tag, "Main");
    EXPECT_EQ(board->transform->Position(), Vector3(11, 2, 3));

    for (SceneObject* instance : {board, World::Copy(*board)}) {
        const Skin& skin = *instance->Get<Skin>();
        Transform* title = instance->transform->Find("content/title");
        EXPECT_EQ(skin.speedWhenCreated, 3.5f);
        EXPECT_EQ(skin.object, instance);
        EXPECT_EQ(skin.other, title->sceneObject->Get<Skin>());
        EXPECT_EQ(skin.parts.at(0).part, title);
        EXPECT_EQ(skin.text, Assets::Load<TextAsset>("words"));
        EXPECT_EQ(skin.style->size++, 4) << "each has a style of its own";
    }
}

TEST_F(TemplateTest, TemplatesMayNameEachOtherAndGoWithTheirParts) {
    temporaryContent.Write("A.template", R"({"name": "A", "components": [{"type": "Skin", "object": "B"}]})");
    temporaryContent.Write("B.template", R"({"name": "B", "components": [{"type": "Skin", "other": "A"}]})");
    SceneObject* a = Assets::Load<SceneObject>("A");
    ASSERT_TRUE(a);
    const Weak<Skin> skin = a->Get<Skin>();
    EXPECT_EQ(World::Copy(*skin->object)->Get<Skin>()->other, skin);
    EXPECT_THROW(a->transform->SetParent(World::Create()->transform, Keep::LocalPose), std::logic_error);
    Assets::Unload(a);
    EXPECT_FALSE(skin);
}

TEST_F(TemplateTest, DamageIsAnErrorThatNamesThePlace) {
    const std::pair<std::string, std::string> cases[] = {
        {R"("colour": 1)", "colour"},
        {R"("active": 1)", "active"},
        {R"("layer": "Sky")", "layer"},
        {R"("layer": 32)", "layer"},
        {R"("position": [1, 2])", "position"},
        {R"("scale": null)", "scale"},
        {R"("children": {})", "children"},
        {R"("children": [7])", "name"},
        {R"("components": [{}])", "type"},
        {R"("components": [{"type": "Nothing"}])", "Nothing"},
        {R"("components": [{"type": "SkinStyle"}])", "SkinStyle"},
        {R"("components": [{"type": "SceneObject"}])", "SceneObject"},
        {R"("components": [{"type": "Transform"}])", "transform"},
        {R"("components": [{"type": "Skin", "sped": 1}])", "sped"},
        {R"("components": [{"type": "Skin", "_speed": "fast"}])", "_speed"},
        {R"("components": [{"type": "Skin", "sceneObject": ""}])", "sceneObject"},
        {R"("components": [{"type": "Skin", "object": "nowhere"}])", "nowhere"},
        {R"("components": [{"type": "Skin", "other": ""}])", "other"},
        {R"("components": [{"type": "Skin", "other": ":Transform"}])", "other"},
        {R"("components": [{"type": "Skin", "parts": [{"part": "part:Nothing"}]}])", "parts[0].part"},
        {R"("components": [{"type": "Skin", "text": "../secret"}])", "text"},
    };
    for (const auto& [members, culprit] : cases) {
        const std::string json = R"({"name": "Board", "children": [{"name": "part", )" + members + "}]}";
        EXPECT_THAT([&] { MakeTemplate(json); },
                    ThrowsMessage<JsonError>(AllOf(HasSubstr("Board/part"), HasSubstr(culprit))))
            << members;
    }
    for (const std::string& json : {std::string(), std::string("[]"), std::string("{}"), std::string(100000, '[')}) {
        EXPECT_THROW(MakeTemplate(json), JsonError);
    }
    EXPECT_THAT(World::Roots(), ElementsAre());
}

TEST_F(TemplateTest, TheStoreLogsADamagedFileAndGoesOn) {
    temporaryContent.Write("Cut.template", "{\n\"name\": \"Cut\",\n\"chil");
    temporaryContent.Write("Odd.template", R"({"name": "x", "components": [{"type": "Skin", "sped": 1}]})");
    EXPECT_FALSE(Assets::Load<SceneObject>("Cut") || Assets::Load<SceneObject>("Odd"));
    EXPECT_THAT(log.Lines(), ElementsAre(AllOf(HasSubstr("Cut.template"), HasSubstr("line 3")),
                                         AllOf(HasSubstr("Odd.template"), HasSubstr("sped"))));
}

TEST_F(TemplateTest, ASceneReplacesWhatIsNotKeptUnlessItIsDamaged) {
    temporaryContent.Write("Bad.scene", R"({"objects": [{"name": "x"}, {}]})");
    temporaryContent.Write("City.scene", R"({"objects": [{"name": "a", "components": [{"type": "Skin"}]},
                                                         {"name": "b", "components": [{"type": "Skin"}]}]})");
    World::KeepAcrossScenes(*Make("kept"));
    Make("old");
    World::sceneLoaded.Add([](Scene scene, SceneLoadMode) { Probe::Write(scene.name); }).Keep();
    Journal();

    EXPECT_THROW(World::Load("Bad"), std::runtime_error);
    EXPECT_EQ(Journal(), "");
    World::Load("City");
    EXPECT_EQ(Journal(), "old.disabled old.destroyed a.created b.created a.enabled b.enabled City");
    World::Load("City", SceneLoadMode::Additive);
    EXPECT_EQ(World::Roots().size(), 5u);
}

TEST_F(TemplateTest, SendAndCallReachMethodsByName) {
    SceneObject* child = Make<Skin>("child", Make<Skin>("parent"));
    Journal();
    EXPECT_TRUE(child->Send("Hide", 3));
    EXPECT_FALSE(child->Send("Missing"));
    child->SendUp("Show", 2.0);
    World::Call("parent", "Show", "-7");
    World::Call("parent", "Flip", "True");
    EXPECT_EQ(Journal(), "hide show2 show2 show-7 on");
    EXPECT_THAT(log.Lines(), ElementsAre());

    child->Send("Show", 2.5f);
    World::Call("parent", "Show", "7x");
    World::Call("nobody", "Hide");
    EXPECT_EQ(Journal(), "");
    EXPECT_THAT(log.Lines(), ElementsAre(HasSubstr("Show"), HasSubstr("Show"), HasSubstr("nobody")));
}

TEST_F(TemplateTest, AnObjectBeginsAsACopyOfAnotherTemplateAndChangesIt) {
    temporaryContent.Write("Card.template", R"({"name": "Card", "tag": "card", "children": [{"name": "title"}],
        "components": [{"type": "Skin", "_speed": 2, "object": "title"}]})");
    const auto hand = MakeTemplate(R"({"name": "hand", "children": [{"name": "a", "template": "Card"},
        {"name": "b", "template": "Card", "components": [{"type": "Skin", "_speed": 3, "other": "a"}],
         "children": [{"name": "title", "active": false}, {"name": "mark"}]}]})");
    const Transform& made = *World::Copy(*hand)->transform;
    for (const auto& [name, speed, children] : {std::tuple{"a", 2, 1}, {"b", 3, 2}}) {
        const Skin& skin = *made.Find(name)->sceneObject->Get<Skin>();
        EXPECT_EQ(std::tuple(skin.sceneObject->tag, skin.speedWhenCreated, skin.transform->ChildCount()),
                  std::tuple("card", speed, children));
        EXPECT_EQ(skin.object->transform, skin.transform->Child(0));
        EXPECT_EQ(skin.object->ActiveSelf(), !skin.other);
    }

    temporaryContent.Write("Loop.template", R"({"name": "Loop", "children": [{"name": "a", "template": "Loop"}]})");
    EXPECT_FALSE(Assets::Load<SceneObject>("Loop"));
}

TEST_F(TemplateTest, ForeignClassesTakePartByName) {
    ForeignComponent::make = [](std::string_view name) { return name == "Spinner" ? MakeRef<Spinner>() : nullptr; };
    SceneObject* wheel = World::Copy(*MakeTemplate(
        R"({"name": "w", "components": [{"type": "Spinner", "target": "axle"}], "children": [{"name": "axle"}]})"));
    const auto* spinner = dynamic_cast<Spinner*>(wheel->Get("Spinner"));
    ASSERT_TRUE(spinner);
    EXPECT_EQ(spinner->target, wheel->transform->Child(0));

    wheel->Send("Spin", 1.0f);
    World::Call("w(Clone)", "Spin", "0.5");
    Step();
    EXPECT_EQ(spinner->turns, 1.5f);
    EXPECT_THROW(wheel->Add("Roller"), std::invalid_argument);
}

TEST_F(WorldThreads, ACallFromAnotherThreadArrivesInTheNextFrame) {
    Make<Skin>("a");
    Journal();
    std::jthread([] { World::Call("a", "Hide"); }).join();
    EXPECT_EQ(Journal(), "");
    Step();
    EXPECT_EQ(Journal(), "hide a.started a.frame");
}

}  // namespace
}  // namespace engine
