#pragma once

#include "engine/canvas/PointerHandler.h"
#include "ui/util/Parts.h"

namespace game {

// Reports a click on a label whose text holds a map coordinate: "512, 33" or else "X:512 Y:33". The first one counts;
// one with a number beyond 32 bits is none.
class CoordinateLabelEventGenerator : public Component {
public:
    // `match` is the coordinate as it is written. Without one they become (0, 0) and empty.
    static bool TryGetCoordinateFromString(std::string_view text, Vector2Int& coordinate, std::string& match);
    static std::string FormatCoordinateInString(std::string_view text);  // writes it as UIUtil does

    Weak<engine::Label> label;
    Event<Vector2Int> onCoordinateClick;

private:
    void OnStarted() override;
    void OnLabelClick(SceneObject*);

    BOOST_DESCRIBE_CLASS(CoordinateLabelEventGenerator, (Component),
                         (TryGetCoordinateFromString, FormatCoordinateInString, label, onCoordinateClick), (), ())
};

// Covers a canvas, hands a release on to all that lies below it, and then deactivates its object. A battle item or an
// opponent among that ends the pass, and the cover stays.
class ItemUsePost : public engine::PointerHandler {
public:
    Event<> OnPassEvent;

private:
    void OnPointerUp(const engine::PointerData& data) override;

    bool _passing = false;

    BOOST_DESCRIBE_CLASS(ItemUsePost, (engine::PointerHandler), (OnPassEvent), (), ())
};

// At its start, scales effects by the height that they were made for over the UI's.
class ParticleAdapter : public Component {
public:
    std::vector<Weak<Transform>> particles;
    float originalHeight = 1920;

private:
    void OnStarted() override;

    BOOST_DESCRIBE_CLASS(ParticleAdapter, (Component), (particles, originalHeight), (), ())
};

// At its start, gives two sprites their pictures, where it has names for them.
class UIGeneralSpriteName : public Component {
public:
    const std::string& SelectName() const { return Select_Name; }
    const std::string& UnSelectName() const { return UnSelect_Name; }

    std::string Select_Name, UnSelect_Name;
    Weak<engine::SpriteWidget> spriteSelect, spriteUnselect;

private:
    void OnStarted() override;

    BOOST_DESCRIBE_CLASS(UIGeneralSpriteName, (Component),
                         (SelectName, UnSelectName, Select_Name, UnSelect_Name, spriteSelect, spriteUnselect), (), ())
};

}  // namespace game
