#pragma once

// A board with the least of a display above it. The benchmark plays on it too.

#include "engine/scene/World.h"
#include "puzzle/flow/level/BoardScreen.h"

namespace game {

// Everything flies to one place, and is always wanted.
class StandInDisplay : public IGameDisplay {
public:
    static constexpr Vector3 counterPlace{0.2f, 0.85f, 0};

    StandInDisplay() {
        anchor->transform->SetPosition(counterPlace);
        anchor->transform->SetLocalScale(Vector3::One() / 960);
    }

    Transform* GetAnchor(Anchor) const override { return anchor->transform; }
    bool isContentShown() const override { return true; }
    bool IsTargetDisplayFinished(ZLvTarget) const override { return false; }
    Vector3 GetTargetPosition(ZLvTarget) const override { return counterPlace; }
    Vector2 GetTargetSize(ZLvTarget) const override { return {0.1f, 0.1f}; }
    Vector3 GetFestivalCurrencyPosition() const override { return counterPlace; }
    Vector3 GetHummerPos() const override { return {-0.3f, -0.7f, 0}; }
    void PlayTargetCollect(ZLvTarget) override {}
    void PlayCurrencyCollect() override {}

    Weak<SceneObject> anchor = engine::World::Create("Display");
};

class ScreenWithDisplay : public BoardScreen {
public:
    explicit ScreenWithDisplay(IGameDisplay* display) : _display(display) {}

    IGameDisplay* display() const override { return _display; }

private:
    Weak<IGameDisplay> _display;
};

}  // namespace game
