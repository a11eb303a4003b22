#pragma once

#include "engine/core/TypeInfo.h"

namespace engine {
class ScriptLink;
}

namespace engine::script {

struct Source {
    std::string name;
    std::string text;
};

// All that a Domain was given before it is compiled.
struct Offer {
    struct Base {
        const TypeInfo* type;
        ScriptLink* (*makeAdaptor)();
    };
    struct NamedCallback {
        std::string name;
        const Shape* shape;
    };

    std::vector<Source> sources;
    bool listedTypes = false;
    std::vector<const TypeInfo*> types;
    std::vector<const Shape*> enumerations;
    std::vector<Base> bases;
    std::vector<NamedCallback> callbacks;
    std::function<void(const Value&)> log;
};

}  // namespace engine::script
