#include "puzzle/view/board/ZEraseInputBoard.h"

#include "engine/input/Input.h"
#include "engine/input/Physics.h"
#include "engine/render/Camera.h"
#include "foundation/events/ZGameEventComponent.h"
#include "puzzle/core/elements/ZEraseDefine.h"
#include "puzzle/events/BoardEvents.h"

namespace game {

engine::Camera& ZEraseInputBoard::BoardCamera() {
    engine::Camera* camera = engine::Camera::ForLayer(ZEraseDefine::M3_Layer());
    if (!camera) throw std::logic_error("No camera shows the puzzle's board");
    return *camera;
}

void ZEraseInputBoard::OnCreated() {
    _collider = sceneObject->Get<engine::BoxCollider2D>();
}

void ZEraseInputBoard::Init(int width, int height) {
    _width = width;
    _height = height;
    _collider->size = Vector2{float(width), float(height)} * ZEraseDefine::CELL_SIZE;
    canOperation = true;
}

void ZEraseInputBoard::RegisterGesture(const std::vector<GestureType>& types) {
    const auto report = [self = Weak<ZEraseInputBoard>(this)](GestureType type, Vector2 start, Vector2 now) {
        if (self) self->OnGesture(type, start, now);
    };
    _gestures.clear();
    for (const GestureType type : types) {
        if (auto gesture = ZGestureRecognizer2d::CreateGesture(type, report)) _gestures.push_back(std::move(gesture));
    }
}

void ZEraseInputBoard::OnFrame() {
    if (!canOperation || engine::Input::touches.size() != 1) return;
    const engine::Touch touch = engine::Input::touches.front();
    if (engine::Input::IsOverUi(touch.finger)) return;
    switch (touch.phase) {
        case engine::TouchPhase::Began: return Feed(&ZGestureRecognizer2d::OnTouchBegin, touch.position);
        case engine::TouchPhase::Moved: return Feed(&ZGestureRecognizer2d::OnTouchMoved, touch.position);
        case engine::TouchPhase::Ended: return Feed(&ZGestureRecognizer2d::OnTouchEnd, touch.position);
        default: return;
    }
}

void ZEraseInputBoard::MouseCheck() {
    using engine::Input;
    if (Input::IsOverUi(-1)) return;
    if (Input::MouseDown(0)) return Feed(&ZGestureRecognizer2d::OnTouchBegin, Input::mouse);
    if (Input::MouseHeld(0)) return Feed(&ZGestureRecognizer2d::OnTouchMoved, Input::mouse);
    if (Input::MouseUp(0)) Feed(&ZGestureRecognizer2d::OnTouchEnd, Input::mouse);
}

void ZEraseInputBoard::Feed(Phase phase, Vector2 position) {
    const Ref<ZEraseInputBoard> self = this;
    for (const Ref<ZGestureRecognizer2d>& gesture : std::vector(_gestures)) (gesture.Get()->*phase)(position);
}

ZCoordinate ZEraseInputBoard::GetTouchCoordinate(Vector2 screenPoint) const {
    const Vector3 world = BoardCamera().ToWorld(engine::ToVector3(screenPoint));
    if (!engine::Physics::At({world.x, world.y})) return ZCoordinate::invalid;
    const Vector3 cells = transform->ToLocal(world) / ZEraseDefine::CELL_SIZE;
    return {engine::Truncate(std::floor(cells.x + _width * 0.5f)),
            engine::Truncate(std::floor(cells.y + _height * 0.5f))};
}

void ZEraseInputBoard::OnGesture(GestureType type, Vector2 start, Vector2 now) {
    using enum ZEraseActionType;
    constexpr std::array actions = {TAP, DOUBLE_TAP, DRAG, SLIDE};
    if (size_t(type) >= actions.size()) return;

    const ZCoordinate cell = GetTouchCoordinate(start);
    if (!cell.IsInBox(_width, _height)) return GetEventComp().Send(GameEvents::InvalidAction::Create());
    const ZDirection direction = type == GestureType::DRAG ? ZEraseDefine::MakeDirection(start, now) : ZDirection::NONE;
    GetEventComp().Send(GameEvents::EraseAction::Create(actions[size_t(type)], cell, direction));
}

}  // namespace game
