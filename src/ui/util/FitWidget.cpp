#include "ui/util/FitWidget.h"

#include "engine/core/Log.h"
#include "engine/device/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Widget.h"
#include "engine/widgets/WidgetRoot.h"
#include "foundation/scene/Live.h"

namespace game {
namespace {

constexpr std::string_view edgesCross = "编辑不合理，不予处理";
constexpr std::string_view edgesNeedAnchors = "FitWidget doesn't take this pair of edges: use the kit's anchors";

// A pair of targets that is allowed. Places count from the screen's middle.
template <class Target>
struct EdgePair {
    Target low, high;
    double span;      // from one to the other, in whole units
    double place;     // of the low one, or of the middle between the two
    bool fromMiddle;  // the widget is centred between its edges, else it starts at the low one
};

// Sets the length, and gives the place of the widget's middle; none when the pair isn't listed.
template <class Target>
std::optional<float> FitAxis(std::initializer_list<EdgePair<Target>> pairs, Target low, Target high, double lowAdd,
                             double highAdd, const std::function<int(int)>& setLength) {
    for (const EdgePair<Target>& pair : pairs) {
        if (pair.low != low || pair.high != high) continue;
        const int length = setLength(engine::Truncate(pair.span + highAdd - lowAdd));
        return float(pair.place + (pair.fromMiddle ? (lowAdd + highAdd) / 2 : lowAdd + length / 2.0));
    }
    return std::nullopt;
}

float FitWidth(const FitWidget& fit, engine::Widget& widget) {
    using enum WidthTarget;
    const double whole = GameDef::GetRealScreenWidth(), design = GameDef::ActiveScreenWidth;
    const double margin = (whole - design) / 2;
    const std::initializer_list<EdgePair<WidthTarget>> pairs = {
        {LeftScreen, LeftScreen, 0, -whole / 2, true},
        {LeftScreen, LeftUIRoot, std::ceil(margin), (margin - whole) / 2, true},
        {LeftScreen, Center, std::ceil(whole / 2), -whole / 2, false},
        {LeftScreen, RightScreen, whole, -whole / 2, false},
        {LeftScreen, RightUIRoot, whole - std::ceil(margin), -whole / 2, false},
        {LeftUIRoot, Center, std::ceil(design / 2), -design / 2, false},
        {LeftUIRoot, RightScreen, whole - std::ceil(margin), -design / 2, false},
        {Center, RightScreen, std::ceil(whole / 2), 0, false},
        {RightScreen, RightScreen, 0, whole / 2, true},
        {RightUIRoot, RightScreen, std::ceil(margin), (margin + design) / 2, true},
    };
    const auto middle = FitAxis(pairs, fit.LeftTarget, fit.RightTarget, fit.LeftAdd, fit.RightAdd, [&](int width) {
        widget.SetWidth(width);
        return widget.width;
    });
    if (!middle && !engine::EnumName(fit.LeftTarget).empty() && !engine::EnumName(fit.RightTarget).empty()) {
        engine::Log::Error(fit.LeftTarget == RightScreen || fit.RightTarget == LeftScreen ? edgesCross
                                                                                          : edgesNeedAnchors);
    }
    return middle.value_or(0);
}

float FitHeight(const FitWidget& fit, engine::Widget& widget) {
    using enum HeightTarget;
    const double whole = GameDef::GetRealScreenHeight();
    const std::initializer_list<EdgePair<HeightTarget>> pairs = {
        {BottomScreen, BottomScreen, 0, -whole / 2, true},
        {BottomScreen, Center, std::ceil(whole / 2), -whole / 2, false},
        {BottomScreen, TopScreen, whole, -whole / 2, false},
        {Center, Center, 0, 0, true},
        {Center, TopScreen, std::ceil(whole / 2), 0, false},
        {TopScreen, TopScreen, 0, whole / 2, true},
    };
    const auto middle = FitAxis(pairs, fit.BottomTarget, fit.TopTarget, fit.BottomAdd, fit.TopAdd, [&](int height) {
        widget.SetHeight(height);
        return widget.height;
    });
    if (!middle && !engine::EnumName(fit.BottomTarget).empty() && !engine::EnumName(fit.TopTarget).empty()) {
        engine::Log::Error(edgesCross);
    }
    return middle.value_or(0);
}

// In double, and multiplied first, so that a whole result isn't rounded up.
bool IsWiderThanDesign() {
    return double(engine::screen.width) * GameDef::DesignScreenHeight >=
           double(engine::screen.height) * GameDef::DesignScreenWidth;
}

}  // namespace

int GameDef::GetRealScreenWidth() {
    if (!IsWiderThanDesign()) return DesignScreenWidth;
    return engine::Ceiling(double(DesignScreenHeight) * engine::screen.width / engine::screen.height);
}

int GameDef::GetRealScreenHeight() {
    if (IsWiderThanDesign()) return DesignScreenHeight;
    return engine::Ceiling(double(DesignScreenWidth) * engine::screen.height / engine::screen.width);
}

void FitWidget::RefreshUI() {
    const Ref<engine::Widget> widget = sceneObject->Get<engine::Widget>();
    if (!widget) return;
    if (widget->IsAnchored()) return engine::Log::Error("the kit's anchors can't be used together with FitWidget");
    if (widget->pivot != engine::Pivot::Center) return engine::Log::Error("Pivot必须在中心，否则不予处理");

    const engine::WidgetRoot& root = Live(sceneObject->Above<engine::WidgetRoot>());
    const Vector3 origin = Live(transform->Parent()).ToLocal(root.transform->LocalPosition());
    const Vector2 offset{FitWidth(*this, *widget), FitHeight(*this, *widget)};
    transform->SetLocalPosition(ToVector3(origin.XY() + offset));
}

}  // namespace game
