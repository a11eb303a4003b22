#pragma once

// Skeletons on the screens of the UI.

#include "engine/assets/Asset.h"
#include "engine/canvas/SkeletonGraphic.h"
#include "ui/lists/effects/UIPlaceHolderWidget.h"

namespace game {

// Makes a skeleton for a canvas from raw files, and plays some of its animations one after the other.
class UISkeletonList : public Component {
public:
    enum class EndBehave { Hide, Loop, None };  // Hide deactivates its object, Loop repeats the last one
    BOOST_DESCRIBE_NESTED_ENUM(EndBehave, Hide, Loop, None)

    engine::SkeletonGraphic* Init();  // and plays the first
    void PlayNext();

    Weak<engine::Texture> texture2D;
    Weak<engine::TextAsset> atlas, skeleton;
    Weak<engine::Material> mat;
    std::vector<std::string> animations;
    EndBehave endBeh = EndBehave::None;
    bool isNeedCanvas = true;  // its object gets one
    bool playOnAwake = true;   // Init runs at its start
    Weak<engine::SkeletonGraphic> skeletonGraphic;

protected:
    void OnStarted() override;
    void OnDestroyed() override;

private:
    void OnComplete(int /*track*/) { PlayNext(); }

    size_t _next = 0;

    BOOST_DESCRIBE_CLASS(UISkeletonList, (Component),
                         (Init, PlayNext, texture2D, atlas, skeleton, mat, animations, endBeh, isNeedCanvas,
                          playOnAwake, skeletonGraphic),
                         (), ())
};

// A skeleton on a mesh renderer that is drawn among widgets, in the place of a place-holder.
class SkeletonKitRenderer : public engine::SkeletonAnimation {
public:
    void Initialise(bool overwrite) override;
    void Initialize(bool overwrite) { Initialise(overwrite); }

    // It shows on all that share the material.
    bool useGrayEffect() const { return _useGrayEffect; }
    void set_useGrayEffect(bool value);
    void SetSkeletonMaterialGrayEffect();

    void SetLayerAndOrder(int layer, int order);

    Weak<UIPlaceHolderWidget> placeWidget;
    int sortingOrderOffset = 0;

protected:
    void OnBeforeDraw(engine::Camera&) override;

private:
    Weak<engine::MeshRenderer> _meshRenderer;  // known once it is valid
    QueueFollower _queue;
    bool _useGrayEffect = false;

    BOOST_DESCRIBE_CLASS(SkeletonKitRenderer, (engine::SkeletonAnimation),
                         (Initialize, useGrayEffect, set_useGrayEffect, SetSkeletonMaterialGrayEffect, SetLayerAndOrder,
                          placeWidget, sortingOrderOffset),
                         (), ())
};

}  // namespace game
