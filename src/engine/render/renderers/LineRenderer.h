#pragma once

#include "engine/render/renderers/Renderer.h"

namespace engine {

// Along the line the texture's u runs from 0 to 1, or grows by one a unit.
BOOST_DEFINE_ENUM_CLASS(LineTextureMode, Stretch, Tile)

// A ribbon through points, turned toward the camera.
class RibbonRenderer : public Renderer {
public:
    int PositionCount() const { return static_cast<int>(positions.size()); }
    Vector3 Position(int index) const;  // throws when there is none

    void Fill(Batch& batch, Vector3 viewDirection) const override;

    float startWidth = 1;
    float endWidth = 1;
    Colour startColour = Colour::White();
    Colour endColour = Colour::White();
    LineTextureMode textureMode = LineTextureMode::Stretch;

protected:
    Bounds LocalBounds() const override;
    bool Shows(DrawItem&) const override { return positions.size() > 1; }

    std::vector<Vector3> positions;  // named as templates write it

private:
    BOOST_DESCRIBE_CLASS(RibbonRenderer, (Renderer),
                         (PositionCount, Position, startWidth, endWidth, startColour, endColour, textureMode),
                         (positions), ())
};

// A line through the points that it is given: two at first.
class LineRenderer : public RibbonRenderer {
public:
    LineRenderer() { positions.resize(2); }

    void SetPosition(int index, Vector3 position);  // throws when there is none
    void SetPositions(std::vector<Vector3> points) { positions = std::move(points); }

    bool worldSpace = true;

protected:
    bool InWorldSpace() const override { return worldSpace; }

private:
    BOOST_DESCRIBE_CLASS(LineRenderer, (RibbonRenderer), (SetPosition, SetPositions, worldSpace), (), ())
};

// The way that its object has come lately. It starts at the object.
class TrailRenderer : public RibbonRenderer {
public:
    void Clear();

    float seconds = 0.5f;

protected:
    void OnAfterFrame() override;
    void OnDisabled() override;
    bool InWorldSpace() const override { return true; }

private:
    std::vector<double> _times;  // one for each position

    BOOST_DESCRIBE_CLASS(TrailRenderer, (RibbonRenderer), (Clear, seconds), (), ())
};

}  // namespace engine
