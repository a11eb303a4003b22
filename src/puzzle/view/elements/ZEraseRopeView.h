#pragma once

#include "puzzle/core/elements/SpecialElements.h"
#include "puzzle/view/elements/ZEraseElementView.h"

namespace game {

// One cell of a rope, with the joins to the cells on its right and above it.
class ZEraseRopeView : public ZEraseElementView {
public:
    void InitElement(ZEraseElement& piece) override;
    void SetColor(int color, bool isHead);

    // Next to each other on one rope, or each the end of one.
    static bool IsConnect(const ZEraseRopeElement& rope, const ZEraseRopeElement* neighbour);

    Weak<SceneObject> main_h, main_v, rightGo, topGo;
    std::vector<Weak<SceneObject>> ropeheads;  // by colour, from 1

    BOOST_DESCRIBE_CLASS(ZEraseRopeView, (ZEraseElementView),
                         (SetColor, IsConnect, main_h, main_v, rightGo, topGo, ropeheads), (), ())
};

}  // namespace game
