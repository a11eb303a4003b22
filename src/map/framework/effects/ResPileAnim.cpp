/*
 * Keeps a pile of sprite objects as high as a resource count asks for. UpdateRes clamps the count,
 * grows or shrinks the pile one piece at a time, and can then run a ripple through it. The shared
 * list of weak references runs from the bottom up, so a piece's index gives both its slot in the
 * pile and its delay in the ripple.
 */
#include "map/framework/effects/ResPileAnim.h"

#include "engine/render/renderers/SpriteRenderer.h"
#include "engine/scene/World.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/TransformTween.h"
#include "resources/ResourceFacade.h"

namespace game {
namespace {

constexpr int mostPilePieces = 12;

// Three rows: of five, four and three.
Vector3 PileSlot(int slot) {
    // Slot 6 is the second of the middle row: one step from that row's start, at (0.0034, 0.0148,
    // 0.027). The last row takes every slot from 9 on, so a higher piece limit would lengthen it.
    if (slot < 5) return Vector3{0.0026f, 0.0015f, 0.019f} + Vector3{-0.001f, 0.008f, 0.002f} * float(slot);
    if (slot < 9) return Vector3{0.0044f, 0.0074f, 0.025f} + Vector3{-0.001f, 0.0074f, 0.002f} * float(slot - 5);
    return Vector3{0.0076f, 0.012f, 0.032f} + Vector3{-0.001f, 0.008f, 0.002f} * float(slot - 9);
}

}  // namespace

void ResPileAnim::UpdateRes(int pileCount, const std::string& resPath, const SingleSpriteInfo* spriteInfo,
                            bool doAnim) {
    if (!spriteInfo) return;
    // A negative count empties the pile and 20 gives 12. Each call in the loops below changes the
    // list by exactly one entry, even when the piece itself is gone, so both loops end.
    const int wanted = std::clamp(pileCount, 0, mostPilePieces);
    while (std::ssize(_pieces) < wanted) AddPiece(resPath, *spriteInfo);
    while (std::ssize(_pieces) > wanted) FadeTopPiece();
    if (doAnim) PlayPileAnim();
}

void ResPileAnim::Dispose() {
    // The list is emptied before anything is destroyed. A fading piece has left it already and is
    // destroyed when its tween completes.
    for (const Weak<Transform>& piece : std::exchange(_pieces, {})) {
        if (piece) ResourceFacade::Destroy(piece->sceneObject);
    }
}

void ResPileAnim::AddPiece(const std::string& name, const SingleSpriteInfo& look) {
    SceneObject& piece = *engine::World::Create(name);
    piece.layer = sceneObject->layer;
    piece.transform->SetParent(transform, engine::Keep::LocalPose);
    // The size is the new piece's slot only until the piece is appended below.
    piece.transform->SetLocalPosition(PileSlot(static_cast<int>(_pieces.size())));
    piece.transform->SetLocalAngles({17.38772f, -18.2489f, -47.81375f});
    piece.transform->SetLocalScale(Vector3::One() * 0.03f);
    auto& renderer = *piece.Add<engine::SpriteRenderer>();
    renderer.SetSprite(look.sprite);
    renderer.SetSharedMaterial(look.mat);
    _pieces.emplace_back(piece.transform);
}

void ResPileAnim::FadeTopPiece() {
    const Weak<SceneObject> piece = _pieces.back() ? _pieces.back()->sceneObject.Get() : nullptr;
    // The entry goes at once, though the sprite fades for another half second, so a new piece can
    // take the slot meanwhile.
    _pieces.pop_back();
    if (auto* renderer = piece ? piece->Get<engine::SpriteRenderer>() : nullptr) {
        renderer->TweenColour({0, 0, 0, 0}, 0.5f)->OnComplete([piece] { ResourceFacade::Destroy(piece); });
    }
}

void ResPileAnim::PlayPileAnim() {
    // Each hop below takes its height from the piece's current z, so an earlier ripple is killed
    // first.
    if (_ripple) _ripple->Kill(true);
    const Ref<engine::Sequence> ripple = engine::Sequence::Make();
    for (size_t i = 0; i < _pieces.size(); ++i) {
        if (!_pieces[i]) continue;
        const float raised = _pieces[i]->LocalPosition().z + 0.004f;
        const auto hop = engine::TransformTween::MoveLocalAxis(*_pieces[i], engine::Axis::Z, raised, 0.1f);
        // Hops start 0.05 s apart and one leg lasts 0.1 s, so neighbours overlap; piece 3 starts
        // at 0.15 s.
        ripple->Insert(0.05f * float(i), hop->Loops(2, true));
    }
    _ripple = ripple;
}

}  // namespace game
