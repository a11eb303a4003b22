#include "engine/render/Gui.h"

#include <vector>

namespace engine {
namespace {

std::vector<GuiItem> items;

}  // namespace

void Gui::Label(Rect area, std::string text, GuiStyle style) {
    items.push_back({area, std::move(text), style});
}

std::span<const GuiItem> Gui::Items() {
    return items;
}

void Gui::Clear() {
    items.clear();
}

}  // namespace engine
