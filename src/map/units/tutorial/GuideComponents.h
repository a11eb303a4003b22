#pragma once

#include "engine/scene/SceneObject.h"
#include "foundation/Engine.h"

namespace game {

// Sits on the widget that a step of the tutorial points at. It passes the click, or the end of a drag, on to the
// widget's real handler, and ends the step by the notification "FinishCurrentGuide". Main thread only.
class GuideClickComponent : public Component {
public:
    // The way to the real handler, which scripts know.
    class IProxyListener : public virtual Object {
    public:
        virtual bool hasClickHandler() const = 0;
        virtual void ExecuteClick(SceneObject* go) = 0;  // what it throws is logged, and the step ends all the same
        virtual void SetInteractive(bool open) = 0;
        virtual void SkipClick() = 0;

        BOOST_DESCRIBE_CLASS(IProxyListener, (), (hasClickHandler, ExecuteClick, SetInteractive, SkipClick), (), ())
    };

    // Set while ExecuteClick runs.
    static inline bool active = false;
    static inline Value currentClickParam;

    void OnClick();
    void OnDragEnd();
    bool isClickCD() const { return false; }
    void Dispose();  // it ignores all input from then on

    Ref<IProxyListener> proxyListener;
    bool isSlider = false;        // the step is a drag
    bool isSliderFinish = false;  // and its end ends the step
    bool applyClick = true;       // else the click is skipped
    Value clickParam;
    std::string targetName;
    std::function<bool()> repeatClickHandler;  // true: this click doesn't end the step
    double clickTime = 0;                      // unscaled
    float ClickIntervalTime = 0.3f;

private:
    void PassOn();

    bool _destroyed = false;

    BOOST_DESCRIBE_CLASS(GuideClickComponent, (Component),
                         (active, currentClickParam, OnClick, OnDragEnd, isClickCD, Dispose, proxyListener, isSlider,
                          isSliderFinish, applyClick, clickParam, targetName, repeatClickHandler, clickTime,
                          ClickIntervalTime),
                         (), ())
};

// From its start on, scatters copies of an effect over a rectangle, one after the other. They go with it.
class GuideRangeEffectCreator : public Component {
public:
    Weak<SceneObject> template_;
    int count = 0;
    float birthMaxInterval = 0;  // seconds
    Vector2 range;               // half the rectangle's size
    float scale = 1;

protected:
    void OnStarted() override { StartRoutine(Scatter()); }
    void OnDestroyed() override;

private:
    engine::Routine Scatter();

    std::vector<Weak<SceneObject>> _runtimeInsts;

    BOOST_DESCRIBE_CLASS(GuideRangeEffectCreator, (Component), (template_, count, birthMaxInterval, range, scale), (),
                         ())
};

// The file "BattleLogic.Log", for the scripts' battle logic. Main thread only.
struct BattleLogReport {
    static bool Open() { return true; }

    static void OnBattleStartReadyLogger(std::string_view path);  // begins it anew, in that folder
    static void LoggerCallBack(std::string_view msg);             // a line; nothing before the first battle

    // Scripts call these; errors and exceptions don't go into this file.
    static void AddListener() {}
    static void RemoveListener() {}
    static void RecordLog(std::string_view) {}
};
BOOST_DESCRIBE_STRUCT(BattleLogReport, (),
                      (Open, OnBattleStartReadyLogger, LoggerCallBack, AddListener, RemoveListener, RecordLog))

}  // namespace game
