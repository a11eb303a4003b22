/*
 * Sizes and places widgets by their texts. LabelSpriteCentering works in three steps whose order
 * matters: the label takes its final size, the children are lined up by their measured bounds, and
 * the finished row is moved back by half its size. UpdateAnchorsWhenTextChange sets a text before
 * it refreshes the backgrounds, and PvpPlayerInfoAutoSize measures nothing but works from two
 * lengths that must be set beforehand.
 */
#include "ui/widgets/labels/TextFitting.h"

#include "engine/scene/SceneObject.h"
#include "engine/widgets/scrolling/Springs.h"

namespace game {

using engine::Bounds;

void LabelSpriteCentering::OnCreated() {
    if (!label) label = sceneObject->FirstBelow<engine::Label>();
    if (!iconSprite) iconSprite = sceneObject->FirstBelow<engine::SpriteWidget>();
}

void LabelSpriteCentering::OnEnabled() {
    if (recalcOnEnable) Execute();
}

void LabelSpriteCentering::Execute() {
    if (!label) label = sceneObject->FirstBelow<engine::Label>();
    if (!label) return;
    SizeLabel();
    LineUp();
    Centre();
}

void LabelSpriteCentering::SizeLabel() const {
    label->overflowWidth = shrinkIfOverFlow ? 0 : labelMaxWidth;
    label->overflow = engine::Overflow::ResizeFreely;
    label->maxLines = labelMaxLine;
    label->ProcessNow();
    // The first pass had no width limit if shrinking is on, so width is what the text wants. With
    // a limit of 200, a text of 150 keeps 150, while one of 260 is set to 200 and processed again
    // to shrink.
    if (!shrinkIfOverFlow || label->width < labelMaxWidth) return;
    label->width = labelMaxWidth;
    label->overflow = engine::Overflow::ShrinkContent;
    label->ProcessNow();
}

// To the right of the origin and below it, each child centred in a cell that reaches its own origin too.
void LabelSpriteCentering::LineUp() const {
    std::vector<std::pair<Transform*, Bounds>> boxes;
    Bounds row;
    for (Transform* child : std::vector(transform->Children().begin(), transform->Children().end())) {
        const Bounds own = engine::WidgetBounds(*child, child, true);
        const Bounds box(Scale(own.centre, child->LocalScale()), Scale(own.Size(), child->LocalScale()));
        boxes.emplace_back(child, box);
        row.Encapsulate(box);
    }

    float left = 0;
    for (const auto& [child, box] : boxes) {
        // For a box from x 10 to 30 the cell runs from 0 to 30. With left 0 and padding 5 the
        // child goes to 0 + 5 + 15 - 20 = 0, and the next cell starts from left = 40.
        Bounds cell = box;
        cell.Encapsulate(Vector3());
        child->SetLocalPosition({left + padding.x + cell.extents.x - box.centre.x,
                                 -padding.y - row.extents.y - box.centre.y, child->LocalPosition().z});
        left += cell.Size().x + 2 * padding.x;
    }
}

void LabelSpriteCentering::Centre() const {
    const Vector3 half = engine::WidgetBounds(*transform, transform).extents;
    // LineUp leaves the row to the right of and below the origin, so half its width to the left
    // and half its height up centres it.
    const Vector3 move{-half.x, half.y, 0};
    for (Transform* child : transform->Children()) {
        if (auto* spring = child->sceneObject->Get<engine::SpringPosition>()) {
            spring->target += move;
            spring->SetEnabled(true);
        } else {
            child->SetLocalPosition(child->LocalPosition() + move + centerOffset);
        }
    }
}

void UpdateAnchorsWhenTextChange::set_text(std::string_view value) const {
    label->SetText(value);
    for (engine::Widget* background : std::vector(bgs)) {
        if (background && background->sceneObject->ActiveInHierarchy()) background->UpdateAnchors();
    }
}

void PvpPlayerInfoAutoSize::ReSize() const {
    const auto setWidth = [](engine::RectTransform& rect, float width) {
        rect.SetSizeDelta({width, rect.SizeDelta().y});
    };
    // Lengths of 8 and 5 make both texts 96 wide and the panel 106; heights stay as they are.
    const float width = 12 * static_cast<float>(std::max(nameLength, allianceLength));
    setWidth(nameText->GetRect(), width);
    setWidth(allianceNameText->GetRect(), width);
    setWidth(*namePanel, width + 10);
}

}  // namespace game
