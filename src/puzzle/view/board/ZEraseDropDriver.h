#pragma once

#include "engine/scene/SceneObject.h"
#include "puzzle/core/board/ZEraseMap.h"

namespace game {

class ZEraseMapBoard;

// Each frame it moves the views along the falls that their pieces have made already, and takes those off their
// dropInfo. A piece without a view takes just as long.
class ZEraseDropDriver : public Component {
public:
    void Init(ZEraseMap& map, ZEraseMapBoard& board, bool showBg);  // for each page
    void ClearAllDrop();                                            // the views stay where they are

    // The piece whose falls those of its cell go along with; may be null.
    static ZEraseElement* GetDropControlElement(const ZEraseCell& cell);
    void MoveToPositionWithOtherLayers(const ZEraseElement& piece, Vector2 position);
    static void DoAlpha(const ZEraseCell& cell, float from, float to, float seconds);
    float CalculateTime(float speed, float distance) const;
    bool IsYDirection() const;

    Weak<SceneObject> MatchBg;

private:
    void OnFrame() override;
    void Fall(const ZEraseCell& cell, ZEraseElement& control, float seconds);
    void Begin(const ZEraseCell& cell, const ZEraseElement& control, const ZDropInfo::Move& move);
    void Arrive(const ZEraseCell& cell, ZEraseElement& control, Vector2 position);

    Weak<ZEraseMap> _map;
    Weak<ZEraseMapBoard> _mapBoard;
    float _initSpeed = 0, _maxSpeed = 0, _accelerate = 0;  // in board units and seconds

    BOOST_DESCRIBE_CLASS(ZEraseDropDriver, (Component),
                         (Init, ClearAllDrop, GetDropControlElement, MoveToPositionWithOtherLayers, DoAlpha,
                          CalculateTime, IsYDirection, MatchBg),
                         (), ())
};

}  // namespace game
