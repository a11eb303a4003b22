#pragma once

namespace engine {

void AddMediaTypes();

}  // namespace engine
