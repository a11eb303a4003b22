#pragma once

#include "engine/widgets/pictures/SpriteWidget.h"
#include "foundation/Engine.h"

namespace game {

// Draws the part of its sprite that lies inside a polygon, whose points stand at even angles round the middle: a radar
// chart. It takes three points at least, and a value for each.
class UIStarSprite : public engine::SpriteWidget {
public:
    int PointsCount = 0;
    std::vector<float> NormalizedValue;  // from 0 in the middle to 1 at the rim

protected:
    void Fill(engine::Geometry& geometry) override;
    bool LookChanged() override;

private:
    int _drawnCount = 0;
    std::vector<float> _drawnValues;

    BOOST_DESCRIBE_CLASS(UIStarSprite, (engine::SpriteWidget), (PointsCount, NormalizedValue), (), ())
};

}  // namespace game
