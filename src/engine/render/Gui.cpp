#include "engine/render/Gui.h"

#include <optional>
#include <utility>
#include <vector>

namespace engine {
namespace {

std::vector<GuiItem> items;
std::optional<Vector2> click, nextClick;

}  // namespace

void Gui::Label(Rect area, std::string text, GuiStyle style) {
    items.push_back({area, std::move(text), style});
}

bool Gui::Button(Rect area, std::string text, GuiStyle style) {
    Label(area, std::move(text), style);
    return click && area.Contains(*click);
}

void Gui::Click(Vector2 point) {
    nextClick = point;
}

std::span<const GuiItem> Gui::Items() {
    return items;
}

void Gui::Clear() {
    items.clear();
    click = std::exchange(nextClick, std::nullopt);
}

}  // namespace engine
