#include "ui/util/UiUtils.h"

#include "engine/device/Screen.h"
#include "engine/input/Collider.h"
#include "engine/scene/World.h"
#include "engine/widgets/WidgetRoot.h"
#include "engine/widgets/controls/Button.h"
#include "engine/widgets/layout/Table.h"
#include "foundation/scene/Live.h"
#include "ui/root/UIManager.h"

#include <fmt/format.h>

namespace game {
namespace {

class RepositionAtFrameEnd : public engine::Steps {
public:
    explicit RepositionAtFrameEnd(engine::Table& table) : _table(&table) {}

    bool Advance() override {
        if (!std::exchange(_waited, true)) return true;
        if (_table) _table->Reposition();
        return false;
    }
    Value Current() override { return engine::Wait::ForEndOfFrame(); }

private:
    Weak<engine::Table> _table;
    bool _waited = false;
};

void SwitchButton(engine::Button& button, bool on) {
    button.SetState(on ? engine::ButtonState::Normal : engine::ButtonState::Disabled, /*instant=*/true);
    if (auto* collider = button.sceneObject->Get<engine::BoxCollider>()) collider->SetEnabled(on);
}

}  // namespace

engine::WidgetRoot& UiUtils::root() {
    const auto& all = engine::WidgetRoot::All();
    return Live(all.empty() ? nullptr : all.front());
}

// Multiplied first, so that a whole result isn't rounded up.
int UiUtils::screenWidth() {
    return engine::Ceiling(double(root().ActiveHeight()) * engine::screen.width / engine::screen.height);
}

int UiUtils::screenHeight() {
    const UIManager* layers = UIManager::instance();
    return layers ? layers->kitHeight : root().ActiveHeight();
}

void UiUtils::disabledButton(engine::Button* button, Colour disabledColor) {
    if (IsMissing(button)) return;
    button->disabledColour = button->disabledSprite.empty() ? disabledColor : Colour::White();
    SwitchButton(*button, false);
}

void UiUtils::enabledButton(engine::Button* button) {
    if (!IsMissing(button)) SwitchButton(*button, true);
}

void UiUtils::Clear(Transform& transform) {
    for (const Weak parent = &transform; parent && parent->ChildCount() > 0;) {
        const Weak child = parent->Child(0)->sceneObject.Get();
        child->transform->SetParent(nullptr, engine::Keep::WorldPose);
        engine::World::DestroyNow(child);
    }
}

// By index, since the callback may change the tree.
void UiUtils::Traverse(const Transform& transform, const std::function<void(SceneObject&)>& visit) {
    const Weak parent = &transform;
    for (int i = 0; parent && i < parent->ChildCount(); ++i) {
        const Weak child = parent->Child(i);
        visit(*child->sceneObject);
        if (child) Traverse(*child, visit);
    }
}

void UiUtils::TraverseChild(const engine::TypeArgument& type, const Transform& transform,
                            std::function<void(Component*)> callback) {
    Traverse(transform, [&](SceneObject& object) {
        if (Component* component = object.Get(type.name)) callback(component);
    });
}

Ref<engine::Steps> UiUtils::Resposition(engine::Table& table) {
    return MakeRef<RepositionAtFrameEnd>(table);
}

std::string UiUtils::AddBrackets(std::string_view first, std::string_view second) {
    return first.empty() ? std::string(second) : fmt::format("[{}]{}", first, second);
}

std::string UiUtils::GetUserNameWithAllianceTag(std::string_view name, std::string_view tag) {
    return AddBrackets(tag, name);
}

std::string UiUtils::GetUserNameWithAllianceTagWithK(std::string_view name, std::string_view tag, int k) {
    return fmt::format("[K-{}]{}", k, AddBrackets(tag, name));
}

std::string UiUtils::GetKXY(int k, int x, int y, bool underline) {
    const std::string place = fmt::format("K:{} X:{} Y:{}", k, x, y);
    return underline ? "[u]" + place + "[/u]" : place;
}

std::optional<std::string> UiUtils::GetUrlFromText(std::string_view text) {
    constexpr std::string_view opening = "[url=";
    const size_t start = text.rfind(opening);
    if (start == text.npos) return std::nullopt;
    text.remove_prefix(start + opening.size());
    for (const std::string_view mark : {"[/url]", "]"}) {
        const size_t end = text.rfind(mark);
        if (end == text.npos) return std::nullopt;
        text = text.substr(0, end);
    }
    return std::string(text);
}

int UiUtils::GetPressCount(float pressTime) {
    constexpr double shortestStep = 0.001;
    double left = pressTime;
    int count = 1;
    for (double step = 0.5 * 0.95; step > shortestStep; step *= 0.95, ++count) {
        if (!(left > step)) return count;
        left -= step;
    }
    return engine::Ceiling(count - 1 + left / shortestStep);
}

}  // namespace game
