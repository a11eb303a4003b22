#include "ui/widgets/Indicator.h"

#include "engine/scene/World.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/controls/Button.h"
#include "foundation/scene/Live.h"
#include "foundation/text/NumberText.h"
#include "resources/ResourceFacade.h"
#include "ui/util/LayoutComponents.h"
#include "ui/util/Parts.h"

namespace game {

using engine::Panel;
using engine::Rect;

void IndicatorView::CreateIndicator() {
    const std::string& path = Indicator::Instance().templatePath;
    if (indicator || path.empty()) return;
    SceneObject* made = ResourceFacade::Instance().LoadTemplate(path);
    if (!made) return;
    made->SetActive(false);
    indicator = made->Get<IndicatorCircle>();
    if (!indicator) ResourceFacade::Destroy(made);
}

void IndicatorView::Show(std::string_view mutex, IndicatorVO& request) {
    if (indicator && indicator->sceneObject->ActiveSelf()) return;
    vo = &request;
    mutexName = mutex;
    CreateIndicator();
    if (!indicator) return;

    AjustIndicator();  // first: a trigger that doesn't suit the request throws, and leaves it hidden
    ShowPart(indicator->mask.Get(), false);
    ShowPart(indicator->circle.Get(), false);
    indicator->indiCollider->SetEnabled(vo->isCollider);
    indicator->sceneObject->SetActive(true);
    engine::Timer::Schedule(_appearing, vo->delay, [this] { Appear(); });
}

// Seen from the trigger's position; none where the indicator keeps its size.
std::optional<Rect> IndicatorView::CoveredArea() const {
    const SceneObject& trigger = *vo->trigger;
    const auto widgetSize = [&] { return Live(trigger.Get<engine::Widget>()).LocalRect().Size(); };
    const auto around = [](Vector2 centre, Vector2 size) {
        return Rect::FromMinMax(centre - size / 2, centre + size / 2);
    };
    const auto middleOf = [](Vector2 size) { return Vector2{size.x / 2, -size.y / 2}; };  // from the top left

    switch (vo->POS) {
        case INDICATOR_POS::CUSTOM: return around(middleOf(widgetSize()), widgetSize());
        case INDICATOR_POS::SCREEN: return around(middleOf(widgetSize()), {2000, 2000});
        case INDICATOR_POS::LIST: {
            const Vector2 clip = Live(trigger.FirstBelow<Panel>(true)).ViewSize();
            const Vector2 size{std::trunc(clip.x), std::trunc(clip.y)};
            return around(middleOf(size), size);
        }
        case INDICATOR_POS::DIALOG: {
            const auto* layout = trigger.Get<ReportLayout>();
            if (!layout) return std::nullopt;
            const Vector2 size = Vector2Int{layout->width, layout->height}.ToFloat();
            return around(layout->isCenter ? middleOf(size) : Vector2(), size);
        }
        default: return std::nullopt;
    }
}

void IndicatorView::AjustIndicator() {
    if (!indicator || !vo) return;
    const SceneObject& trigger = *vo->trigger;
    const std::optional<Rect> area = CoveredArea();
    Transform& place = *indicator->transform;
    place.SetParent(trigger.transform->Parent(), engine::Keep::LocalPose);
    place.SetLocalScale(Vector3::One());
    place.SetLocalPosition(trigger.transform->LocalPosition() + engine::ToVector3(area.value_or(Rect()).Centre()));
    for (Transform* part : indicator->sceneObject->AllBelow<Transform>(true)) part->sceneObject->layer = trigger.layer;
    LetTouch(false);

    const Vector2 size = area.value_or(Rect()).Size();
    indicator->mask->SetSize(engine::Round(size.x), engine::Round(size.y));
    indicator->mask->SetEnabled(area.has_value());  // no widget is empty
    engine::BoxCollider& box = *indicator->indiCollider;
    if (area) box.size = engine::ToVector3(size, box.size.z);
    box.centre = {0, 0, box.centre.z};

    Live(indicator->sceneObject->Get<Panel>()).depth = vo->POS == INDICATOR_POS::BUTTON ? 1
                                                       : vo->POS == INDICATOR_POS::LIST
                                                           ? trigger.FirstBelow<Panel>(true)->depth + 1
                                                           : vo->Depth;
    UpdateContent(vo->content);
    if (mutexName == IndicatorVO::FULL_SCREEN) sceneObject->SetActive(true);
}

void IndicatorView::LetTouch(bool allowed) const {
    const auto switchCollider = [allowed](const SceneObject& object) {
        if (auto* collider = object.Get<engine::BoxCollider>()) collider->SetEnabled(allowed);
    };
    if (const SceneObject* trigger = vo->trigger) {
        auto* button = trigger->Get<engine::Button>();
        if (button && vo->POS == INDICATOR_POS::BUTTON) button->SetInteractive(allowed);
        if (vo->POS == INDICATOR_POS::LIST) switchCollider(*trigger);
    }
    for (const SceneObject* other : vo->mutexArray) {
        if (!other) continue;
        auto* button = other->Get<engine::Button>();
        button ? button->SetEnabled(allowed) : switchCollider(*other);
    }
}

void IndicatorView::Appear() {
    constexpr float turnInterval = 0.025f, turnDegrees = 4.5f;
    if (!indicator || !vo) return;
    ShowPart(indicator->mask.Get(), vo->Mask);
    if (vo->isNet) return;
    ShowPart(indicator->circle.Get(), true);
    const auto turn = [circle = indicator->circle] {
        if (circle) circle->transform->Rotate({0, 0, turnDegrees});
    };
    engine::Timer::Schedule(_turning, 0, turn, 0, turnInterval);
}

void IndicatorView::UpdateContent(std::string_view content) const {
    if (indicator) SetPartText(indicator->lblContent, content);
}

void IndicatorView::Hide() {
    _appearing.Cancel();
    _turning.Cancel();
    if (!indicator) return;
    indicator->sceneObject->SetActive(false);
    if (vo) LetTouch(true);
    if (mutexName == IndicatorVO::FULL_SCREEN) sceneObject->SetActive(false);
}

void IndicatorView::OnDestroyed() {
    _appearing.Cancel();
    _turning.Cancel();
    // Its key may have moved to another view meanwhile.
    if (Indicator::HasInstance() && Indicator::Instance().GetIndicator(mutexName) == this)
        Indicator::Instance().UnSubscribe(mutexName);
    if (!indicator) return;
    if (vo && indicator->sceneObject->ActiveSelf()) LetTouch(true);
    ResourceFacade::HasInstance() ? ResourceFacade::Destroy(indicator->sceneObject)
                                  : engine::World::Destroy(indicator->sceneObject);
}

std::string Indicator::GetMutexName(int id) {
    return id == 1'000'000'000 ? std::string(IndicatorVO::FULL_SCREEN) : FormatNumber(id);
}

void Indicator::Show(std::string_view key, IndicatorVO* request) {
    if (!request) return;
    IndicatorView* view = request->trigger->GetOrAdd<IndicatorView>();
    if (GetIndicator(key) != view) Hide(key);
    _views.Set(std::string(key), view);
    view->Show(key, *request);
}

IndicatorView* Indicator::GetIndicator(std::string_view key) const {
    const Weak<IndicatorView>* view = _views.Find(key);
    return view ? view->Get() : nullptr;
}

void Indicator::Hide(std::string_view key) {
    IndicatorView* view = GetIndicator(key);
    UnSubscribe(key);
    if (view) view->Hide();
}

void Indicator::Clear() {
    for (const std::string& key : _views.KeyList()) {
        if (IndicatorView* view = GetIndicator(key)) view->Hide();
    }
}

void Indicator::ShowCustom(std::string_view key, SceneObject* object, SceneObject* indicator) {
    ++_customCount;
    if (!object || object->FirstBelow<IndicatorView>()) return;
    const auto request = MakeRef<IndicatorVO>();
    request->trigger = indicator;
    request->POS = INDICATOR_POS::CUSTOM;
    request->delay = 0;
    Show(key, request.Get());
}

void Indicator::HideCustom(std::string_view key, SceneObject* object) {
    _customCount = std::max(_customCount - 1, 0);
    if (_customCount > 0) return;
    if (const auto* view = object ? object->FirstBelow<IndicatorView>(true) : nullptr)
        view->sceneObject->SetActive(false);
    Hide(key);
}

}  // namespace game
