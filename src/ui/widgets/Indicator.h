#pragma once

#include "collections/ILDictionary.h"
#include "collections/Singleton.h"
#include "engine/input/Collider.h"
#include "engine/time/Timer.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/pictures/SpriteWidget.h"
#include "foundation/Engine.h"

namespace game {

// What the trigger is, which decides the indicator's size and what is blocked: a Button; a widget with its pivot at the
// top left; a clipping panel; a ReportLayout; the screen.
enum class INDICATOR_POS { BUTTON = 1, CUSTOM, LIST, DIALOG, SCREEN };
BOOST_DESCRIBE_ENUM(INDICATOR_POS, BUTTON, CUSTOM, LIST, DIALOG, SCREEN)

// One request for a waiting indicator.
struct IndicatorVO : Object {
    static constexpr std::string_view FULL_SCREEN = "FULL_SCREEN";

    Weak<SceneObject> trigger;
    INDICATOR_POS POS = INDICATOR_POS::BUTTON;
    std::vector<Weak<SceneObject>> mutexArray;  // further controls that take no touches meanwhile
    bool Mask = true;
    int Depth = 99;      // of its panel, unless it is for a button or a list
    float delay = 0.5f;  // until mask and circle appear
    bool isCollider = true;
    bool isNet = false;  // no circle
    std::string content;
};
BOOST_DESCRIBE_STRUCT(IndicatorVO, (),
                      (FULL_SCREEN, trigger, POS, mutexArray, Mask, Depth, delay, isCollider, isNet, content))

// The parts of an indicator, on an object that has a panel.
class IndicatorCircle : public Component {
public:
    Weak<SceneObject> circle;
    Weak<engine::SpriteWidget> mask;
    Weak<engine::BoxCollider> indiCollider;
    Weak<engine::Label> lblContent;

    BOOST_DESCRIBE_CLASS(IndicatorCircle, (Component), (circle, mask, indiCollider, lblContent), (), ())
};

// On a trigger: places and turns its indicator, which goes when this does. Without one it shows and blocks nothing.
class IndicatorView : public Component {
public:
    void Show(std::string_view mutex, IndicatorVO& request);  // ignored while it shows
    void UpdateContent(std::string_view content) const;
    void Hide();

    void CreateIndicator();  // from Indicator's templatePath, unless it has one
    void AjustIndicator();

    Weak<IndicatorCircle> indicator;
    Ref<IndicatorVO> vo;
    std::string mutexName;

protected:
    void OnDestroyed() override;

private:
    std::optional<engine::Rect> CoveredArea() const;
    void LetTouch(bool allowed) const;
    void Appear();

    engine::TimerHandle _appearing, _turning;

    BOOST_DESCRIBE_CLASS(IndicatorView, (Component),
                         (Show, UpdateContent, Hide, CreateIndicator, AjustIndicator, indicator, vo, mutexName), (), ())
};

// Shows waiting indicators, one for each key at most: showing a key on another trigger moves it there.
class Indicator : public Object, public Singleton<Indicator> {
public:
    static std::string GetMutexName(int id);

    void Show(std::string_view key, IndicatorVO* request);
    void Show(int id, IndicatorVO* request) { Show(GetMutexName(id), request); }
    IndicatorView* GetIndicator(std::string_view key) const;
    IndicatorView* GetIndicator(int id) const { return GetIndicator(GetMutexName(id)); }
    void Hide(std::string_view key);  // and forgets the key
    void Hide(int id) { Hide(GetMutexName(id)); }

    void UnSubscribe(std::string_view key) { _views.Remove(key); }  // forgets the key, and hides nothing
    void Clear();                                                   // hides all, and forgets no key

    // Counted, over all keys: only the last HideCustom hides. Nothing is shown while `object` has an active view below.
    void ShowCustom(std::string_view key, SceneObject* object, SceneObject* indicator);
    void HideCustom(std::string_view key, SceneObject* object);

    // Of a template with an IndicatorCircle, for triggers that bring none. Scripts set it.
    std::string templatePath;

private:
    ILDictionary<std::string, Weak<IndicatorView>> _views;
    int _customCount = 0;

    // clang-format off
    BOOST_DESCRIBE_CLASS(Indicator, (Singleton<Indicator>),
                         (GetMutexName, (void (std::string_view, IndicatorVO*)) Show, (void (int, IndicatorVO*)) Show,
                          (IndicatorView* (std::string_view) const) GetIndicator,
                          (IndicatorView* (int) const) GetIndicator, (void (std::string_view)) Hide, (void (int)) Hide,
                          UnSubscribe, Clear, ShowCustom, HideCustom, templatePath),
                         (), ())
    // clang-format on
};

}  // namespace game
