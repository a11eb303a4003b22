#pragma once

#include "engine/script/machine/Offer.h"

namespace engine::script {

// Binds all that is offered, and tells it as declarations: see Domain::Reference.
std::string WriteReference(const Offer& offer, std::string_view word, std::string_view headers);

}  // namespace engine::script
