#pragma once

#include "engine/render/renderers/SpriteRenderer.h"
#include "engine/tween/Tween.h"
#include "puzzle/core/elements/ZEraseElement.h"
#include "puzzle/view/elements/ZEraseBaseView.h"
#include "puzzle/view/elements/ZEraseElementRigidBody.h"
#include "ui/lists/animation/FrameAnimation.h"

namespace game {

class ZEraseSpliceElementLayer;

// Shows one piece, and comes from ZEraseElementPool. Falls and bounces move its own object, clips the children "anchor"
// and "anchor/content", and the sprites hang below "anchor/content/root". Positions are board units, in the element
// root of its page.
class ZEraseElementView : public ZEraseBaseView, public IElementView {
public:
    // The piece's view; null when it has none, or one of another class.
    template <class View = ZEraseElementView>
    static View* Of(const ZEraseElement& piece) {
        return dynamic_cast<View*>(piece.view.Get());
    }

    // Also again, for another piece.
    virtual void InitElement(ZEraseElement& piece);
    // Back to the pool, or else destroyed. Its piece forgets it. A second call does nothing.
    virtual void Release(bool useCache);
    using Object::Release;
    // For the pool: ends its tweens, and gives its parts the place, order and colour of the template again.
    virtual void Reset();

    ZEraseElement* element() const { return _element.Get(); }  // also after its release
    // These are null where the template has none.
    ZEraseElementRigidBody* body() const { return _body; }
    Transform* anchor() const { return _anchor; }
    Transform* content() const { return _content; }
    Transform* root() const { return _root; }

    static Vector2 CoordinateToPostion(ZCoordinate cell) { return cell.ToMapPosition(); }
    void SetPosition(ZCoordinate cell) { SetPosition(cell.ToMapPosition()); }
    void SetPosition(Vector2 position);  // ends what moves it

    // Motions that leave the view alone as soon as another has begun: a fall and a bounce too. So does its release.
    using Course = std::function<Vector2(float share)>;
    engine::Tween::Motion Move(Course course);
    engine::Tween::Motion Scale(Vector3 end);

    void SetVisiable(bool visible) { sceneObject->SetActive(visible); }
    void SetAlpha(float alpha) override { ZEraseBaseView::SetAlpha(alpha); }
    Ref<engine::Tween> DoAlpha(float from, float to, float seconds);
    virtual void SetSortingOrder(std::string_view /*layer*/, int /*order*/) {}
    void SetToSpecialElement();  // above the board, and a little transparent
    void DebugColor(Colour) {}

    // The piece's sprite, or its festival's coin, in the piece's drawing order. Without one the renderer is disabled.
    static void SetElementImg(const ZEraseElement& piece, engine::SpriteRenderer* renderer);
    static void SetElementCurrencyImg(const ZEraseElement& piece, engine::SpriteRenderer* renderer);

    // The joined tiles of which it is one; may be null.
    void SetGroundLayer(ZEraseSpliceElementLayer* layer);
    ZEraseSpliceElementLayer* elementViewLayer() const;
    virtual void ShowInGroundLayer(ZCoordinate cell, bool shown);

    // As LoadUtil::PlayAnimation.
    void PlayAnimation(std::string_view clip, std::function<void()> callback = {});
    virtual void PlayCombinedAnim() {}
    virtual void PlayTriggerAnim(float /*seconds*/) {}
    virtual void PlayFallingAnim() {}
    virtual void PlayFallEndAnim(bool /*isCollected*/) { DoBounce(); }
    virtual void PlayCollectAnim() {}
    virtual void PlaySwapAnim() {}

    void DoBounce();
    void EndBounce();  // it is back in its place and size

    void AddFrameAnim(FrameAnim::FrameAnimation& animation) { frameAnims.emplace_back(&animation); }
    void RemoveFrameAnim(FrameAnim::FrameAnimation& animation);
    void RecycleFrameAnim();  // finishes them all

    std::vector<Weak<FrameAnim::FrameAnimation>> frameAnims;

protected:
    void OnCreated() override;

    // Of its piece's layer; the second counts its group too.
    int LayerOrder() const;
    int GroupOrder() const;
    // Puts the sprites among the pieces, or what else is meant, as far above `order` as the template has them above 0.
    void DrawAt(int order, bool (*isMeant)(const engine::Renderer&) = IsSprite);
    static void DrawAt(engine::Renderer* part, int order);  // there exactly, if there is such a part
    static bool IsSprite(const engine::Renderer& part);

    // Its piece, which must be of that class.
    template <class Piece>
    Piece& As() const {
        auto* piece = dynamic_cast<Piece*>(element());
        return piece ? *piece : throw WrongPiece();
    }

    void ShortenLoggers(int) override {}
    void PlayScaleAnimation() override {}

private:
    friend class ZEraseElementPool;

    struct Look {
        Weak<engine::Renderer> renderer;
        std::string sortingLayer;
        int sortingOrder;
        Colour colour;
    };

    struct Pose {
        Weak<Transform> part;
        Vector3 position;
        Quaternion rotation;
        Vector3 scale;
    };

    std::logic_error WrongPiece() const;
    void EndMotions();

    Ref<ZEraseElement> _element;
    Weak<engine::SpriteRenderer> _icon;
    Weak<ZEraseElementRigidBody> _body;
    Weak<Transform> _anchor, _content, _root;
    Weak<ZEraseSpliceElementLayer> _elementGroundLayer;
    std::vector<Look> _templateLooks;
    std::vector<Pose> _templatePoses;  // of the root and what hangs below it
    Ref<engine::Tween> _bounceSequence;
    Vector3 _placeBeforeBounce;
    int _moves = 0, _scalings = 0;  // the number of the last to begin
    std::string _templateKey;
    bool _isIdle = false;

    BOOST_DESCRIBE_CLASS(ZEraseElementView, (ZEraseBaseView),
                         (InitElement, (void(bool))Release, Reset, element, body, anchor, content, root,
                          CoordinateToPostion, (void(ZCoordinate))SetPosition, (void(Vector2))SetPosition, SetVisiable,
                          DoAlpha, SetSortingOrder, SetToSpecialElement, DebugColor, SetElementImg,
                          SetElementCurrencyImg, SetGroundLayer, elementViewLayer, ShowInGroundLayer, PlayAnimation,
                          PlayCombinedAnim, PlayTriggerAnim, PlayFallingAnim, PlayFallEndAnim, PlayCollectAnim,
                          PlaySwapAnim, DoBounce, EndBounce, AddFrameAnim, RemoveFrameAnim, RecycleFrameAnim,
                          frameAnims),
                         (), (_icon))
};

}  // namespace game
