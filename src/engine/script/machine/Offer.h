#pragma once

#include "engine/core/types/TypeInfo.h"
#include "engine/script/Domain.h"
#include "engine/script/machine/ContainerView.h"

namespace engine::script {

struct Source {
    std::string name;
    std::string text;
};

// All that a Domain was given before it is compiled.
struct Offer {
    struct NamedCallback {
        std::string name;
        const Shape* shape;
    };

    std::vector<Source> sources;
    bool listedTypes = false;
    std::vector<const TypeInfo*> types;
    std::vector<const Shape*> enumerations;
    std::vector<NativeBase> bases;
    std::vector<NamedCallback> callbacks;
    Dictionary::Class dictionary;
    std::string dictionaryName;  // as a declaration spells it
    std::function<void(const Value&)> log;
};

}  // namespace engine::script
