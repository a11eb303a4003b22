#pragma once

#include "engine/animation/Animator.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/controls/ProgressBar.h"
#include "engine/widgets/pictures/SpriteWidget.h"
#include "engine/widgets/pictures/TextureWidget.h"
#include "map/bubbles/BubbleVo.h"
#include "map/framework/pools/InstanceLease.h"
#include "ui/views/BaseScriptView.h"

namespace game {

// The three faces of a bubble: a line of speech, an icon with a progress, and a station's sign.
class NPCBubbleView : public BaseScriptView {
public:
    using Sprite = engine::SpriteWidget;

    explicit NPCBubbleView(SceneObject& viewObj);
    void Dispose() override;

    const Weak<engine::Label> dialogText = Part<engine::Label>("dialogText", 0);
    const Weak<SceneObject> context = Part<SceneObject>("context", 1);
    const Weak<Sprite> arrow = Part<Sprite>("arrow", 2), bg = Part<Sprite>("bg", 3);
    const Weak<SceneObject> dialogStation = Part<SceneObject>("dialogStation", 4);
    const Weak<Sprite> stationIcon = Part<Sprite>("stationIcon", 5), statusIcon = Part<Sprite>("statusIcon", 6);
    const Weak<engine::TextureWidget> highlight = Part<engine::TextureWidget>("highlight", 7);
    const Weak<Sprite> bubbleIcon = Part<Sprite>("bubbleIcon", 8);
    const Weak<engine::Animator> dialogIconAni = Part<engine::Animator>("dialogIconAni", 9);
    const Weak<engine::ProgressBar> progressBar = Part<engine::ProgressBar>("progressBar", 10);
    const Weak<Sprite> progressIcon = Part<Sprite>("progressIcon", 11);

    Event<SceneObject*> OnBubbleClick;  // on the station's sign

private:
    Subscription _clicks;

    BOOST_DESCRIBE_CLASS(NPCBubbleView, (BaseScriptView),
                         (dialogText, context, arrow, bg, dialogStation, stationIcon, statusIcon, highlight, bubbleIcon,
                          dialogIconAni, progressBar, progressIcon, OnBubbleClick),
                         (), ())
};

// A bubble in the HUD over a hero of the city or an army on the map. It asks for its view when it is made, keeps that
// through all its uses, and shows once it has both view and data. Main thread only.
class NPCBubble : public Object {
public:
    NPCBubble();

    void Init(Ref<BubbleVo> vo, Transform* followTarget, bool isArmyBubble);
    void SetCleanProgress(float progress);
    void RefreshView();
    void Recycle();

    NPCBubbleView* view() const { return _view.Get(); }  // null until it has arrived

private:
    void OnLoaded(SceneObject& instance);
    void ShowFace(const BubbleVo& data, const NPCBubbleView& view) const;
    void OnProgressClick(SceneObject*);
    void OnStationClick(SceneObject*);

    Ref<NPCBubbleView> _view;
    Ref<BubbleVo> _data;
    Weak<Transform> _followTarget;
    bool _recycled = false, _isArmyBubble = false;
    float _cleanProgress = 0;
    InstanceLease _instance;

    BOOST_DESCRIBE_CLASS(NPCBubble, (), (Init, SetCleanProgress, RefreshView, Recycle, view), (), ())
};

class NPCBubbleFactory : public Object, public Singleton<NPCBubbleFactory> {
public:
    static NPCBubbleFactory& instance() { return Instance(); }

    Ref<NPCBubble> Get();             // the one given back last, or a new one
    void Recycle(NPCBubble& bubble);  // one that is free already is ignored

private:
    friend Singleton;

    NPCBubbleFactory() = default;

    std::vector<Ref<NPCBubble>> _caches;

    BOOST_DESCRIBE_CLASS(NPCBubbleFactory, (), (instance, Get, Recycle), (), ())
};

}  // namespace game
