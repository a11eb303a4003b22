#pragma once

#include "foundation/Engine.h"

#include <cstdint>

namespace game {

enum class ZLvTarget : int32_t;

// What the board's animations ask of the display of a level. Positions and sizes are in the world. The counts reach it
// over the bus.
class IGameDisplay : public virtual Object {
public:
    enum class Anchor {
        Hummer,              // the parent of the hammer
        FlyTargetContainer,  // of pieces that fly among its widgets
        EnergyPos,           // where the energy rocket starts
        limitLabelMove,      // where the trails of the bonus run start,
        limitLabelTime,      // by the mode of the page
        coinTargetIcon,      // where its coins go
    };
    virtual Transform* GetAnchor(Anchor anchor) const = 0;  // may be null

    virtual bool isContentShown() const = 0;
    virtual bool IsTargetDisplayFinished(ZLvTarget target) const = 0;
    virtual Vector3 GetTargetPosition(ZLvTarget target) const = 0;
    virtual Vector2 GetTargetSize(ZLvTarget target) const = 0;
    virtual Vector3 GetFestivalCurrencyPosition() const = 0;
    virtual Vector3 GetHummerPos() const = 0;
    virtual float energyPrepareTime() const { return 0.4f; }

    // Something has arrived.
    virtual void PlayTargetCollect(ZLvTarget target) = 0;
    virtual void PlayCurrencyCollect() = 0;

    BOOST_DESCRIBE_CLASS(IGameDisplay, (), (), (), ())
};

}  // namespace game
