#pragma once

#include "engine/assets/Asset.h"
#include "engine/core/types/TypeArgument.h"
#include "engine/scene/SceneObject.h"
#include "foundation/Engine.h"

#include <optional>

namespace game {

BOOST_DEFINE_ENUM_CLASS(ExportType, Normal, Popup, ItemRenderer, Component)

// One entry of a skin's table. Templates write ["title", "content/title:Label"].
#define SKIN_PROPERTY(Name, ...)                                \
    struct Name {                                               \
        std::string propName;                                   \
        __VA_ARGS__ propVal{};                                  \
        bool generateScript = true; /* for the artists' tool */ \
    };                                                          \
    BOOST_DESCRIBE_STRUCT(Name, (), (propName, propVal, generateScript))

SKIN_PROPERTY(SkinSingleProperty, Weak<engine::EngineObject>)
SKIN_PROPERTY(SkinMultipleProperty, std::optional<std::vector<Weak<engine::EngineObject>>>)
SKIN_PROPERTY(SkinSingleIntProperty, int)
SKIN_PROPERTY(SkinSingleFloatProperty, float)
SKIN_PROPERTY(SkinSingleBoolProperty, bool)
SKIN_PROPERTY(SkinSingleStringProperty, std::string)
SKIN_PROPERTY(SkinSingleColorProperty, Colour)
#undef SKIN_PROPERTY

// On the root of a template: names its parts for a view, and passes the touches on its object on.
//
// `predicateIndex` is where the caller expects the entry. It is looked at first; else the first of the name counts.
class ScriptViewSkin : public Component {
public:
    engine::EngineObject* GetSingleProperty(std::string_view propName, int predicateIndex = 0) const;

    // Throws for an element that is no `propType`.
    std::optional<std::vector<engine::EngineObject*>> GetMultipleProperty(std::string_view propName,
                                                                          const engine::TypeArgument& propType,
                                                                          int predicateIndex = 0) const;

    // A part of another kind counts as missing. Scripts write Part<Label>("title") too.
    template <class T>
    T* Part(std::string_view propName, int predicateIndex = 0) const {
        return dynamic_cast<T*>(GetSingleProperty(propName, predicateIndex));
    }
    engine::EngineObject* Part(const engine::TypeArgument& type, std::string_view propName,
                               int predicateIndex = 0) const;

    // From the kit. The first three pass only while the object's collider is enabled and messages aren't disabled.
    void OnClick() const;
    void OnPress(bool pressed) const;
    void OnScroll(float delta) const;
    void OnDragStart() const;
    void OnDrag(Vector2 delta) const;
    void OnDragEnd() const;

    std::function<void(SceneObject*)> onClick, onDragStart, onDragEnd;
    std::function<void(SceneObject*, bool)> onPress;
    std::function<void(SceneObject*, float)> onScroll;
    std::function<void(SceneObject*, Vector2)> onDrag;
    bool messageDisabled = false;

    Value bindData;  // the view that was bound last, which so lives as long as the skin

    std::vector<SkinSingleProperty> singlePropList;
    std::vector<SkinMultipleProperty> multiplePropList;

    // For the artists' tool.
    std::string exportId, exportPath;
    ExportType exportType = ExportType::Normal;

protected:
    void OnDestroyed() override { bindData = {}; }  // a script view may hold its skin in turn

private:
    bool TakesTouches() const;

    BOOST_DESCRIBE_CLASS(ScriptViewSkin, (Component),
                         (GetSingleProperty, GetMultipleProperty,
                          (engine::EngineObject * (const engine::TypeArgument&, std::string_view, int) const) Part,
                          OnClick, OnPress, OnScroll, OnDragStart, OnDrag, OnDragEnd, onClick, onDragStart, onDragEnd,
                          onPress, onScroll, onDrag, messageDisabled, bindData, singlePropList, multiplePropList,
                          exportId, exportPath, exportType),
                         (), ())
};

// A skin that holds plain values too. A missing name gives -1, NaN, false, the empty text or black.
class AdvancedScriptViewSkin : public ScriptViewSkin {
public:
    int GetSingleIntProperty(std::string_view propName) const;
    float GetSingleFloatProperty(std::string_view propName) const;
    bool GetSingleBoolProperty(std::string_view propName) const;
    std::string GetSingleStringProperty(std::string_view propName) const;
    Colour GetSingleColorProperty(std::string_view propName) const;

    std::vector<SkinSingleIntProperty> singleIntPropList;
    std::vector<SkinSingleFloatProperty> singleFloatPropList;
    std::vector<SkinSingleBoolProperty> singleBoolPropList;
    std::vector<SkinSingleStringProperty> singleStringPropList;
    std::vector<SkinSingleColorProperty> singleColorPropList;

    BOOST_DESCRIBE_CLASS(AdvancedScriptViewSkin, (ScriptViewSkin),
                         (GetSingleIntProperty, GetSingleFloatProperty, GetSingleBoolProperty, GetSingleStringProperty,
                          GetSingleColorProperty, singleIntPropList, singleFloatPropList, singleBoolPropList,
                          singleStringPropList, singleColorPropList),
                         (), ())
};

// The artists' tool writes such assets; the game reads none.
class SkinPropertyBase : public engine::DataAsset {
public:
    std::string propName;

    BOOST_DESCRIBE_CLASS(SkinPropertyBase, (engine::DataAsset), (propName), (), ())
};

}  // namespace game
