#include "engine/scene/Layers.h"

namespace engine {
namespace {

constexpr std::pair<std::string_view, int> named[] = {
    {"Default", Layers::Default},       {"Terrain", Layers::Terrain},       {"UI", Layers::UI},
    {"Foreground", Layers::Foreground}, {"NeedShadow", Layers::NeedShadow}, {"Fog", Layers::Fog},
    {"Hidden", Layers::Hidden}};

}  // namespace

int Layers::Find(std::string_view name) {
    for (const auto& [itsName, layer] : named) {
        if (itsName == name) return layer;
    }
    return -1;
}

std::string_view Layers::Name(int layer) {
    for (const auto& [name, itsLayer] : named) {
        if (itsLayer == layer) return name;
    }
    return {};
}

}  // namespace engine
