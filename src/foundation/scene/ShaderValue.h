#pragma once

#include "engine/render/renderers/Renderer.h"

namespace game {

// Sets one of a renderer's own values, and keeps its others. Nothing without a renderer. Main thread only.
inline void SetShaderValue(engine::Renderer* renderer, std::string_view name, engine::Properties::Property value) {
    if (renderer) renderer->SetProperty(engine::Shader::PropertyId(name), std::move(value));
}

}  // namespace game
