#include "puzzle/view/elements/ZEraseRopeView.h"
#include "ui/util/Parts.h"

namespace game {

void ZEraseRopeView::InitElement(ZEraseElement& piece) {
    ZEraseElementView::InitElement(piece);
    DrawAt(LayerOrder(), [](const engine::Renderer&) { return true; });

    const ZEraseRopeElement& rope = As<ZEraseRopeElement>();
    const bool goesRight = IsConnect(rope, rope.right), isLevel = goesRight || IsConnect(rope, rope.left);
    ShowPart(rightGo, goesRight);
    ShowPart(topGo, IsConnect(rope, rope.top));
    ShowPart(main_h, isLevel);
    ShowPart(main_v, !isLevel);
    SetColor(rope.ropeColor, rope.name() != ZElementName::ROPE_BODY);
}

void ZEraseRopeView::SetColor(int color, bool isHead) {
    for (int i = 0; i < std::ssize(ropeheads); ++i) {
        SceneObject* head = ropeheads[i];
        ShowPart(head, isHead && i + 1 == color);
        if (auto* sprite = head ? head->Get<engine::SpriteRenderer>() : nullptr) {
            sprite->colour.a = As<ZEraseElement>().level() == 2 ? 1 : 0.6f;
        }
    }
}

bool ZEraseRopeView::IsConnect(const ZEraseRopeElement& rope, const ZEraseRopeElement* neighbour) {
    if (!neighbour) return false;
    bool neighbourEnds = false;
    for (const auto& [index, info] : neighbour->ropeCellInfos) neighbourEnds |= info.isFirst || info.isEnd;

    for (const auto& [index, info] : rope.ropeCellInfos) {
        const auto other = neighbour->ropeCellInfos.TryGetValue(index);
        if (other ? std::abs(int64_t(other->ropeCellIndex) - info.ropeCellIndex) == 1
                  : neighbourEnds && (info.isFirst || info.isEnd)) {
            return true;
        }
    }
    return false;
}

}  // namespace game
