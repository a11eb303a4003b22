#pragma once

#include "engine/core/Describe.h"
#include "engine/core/Object.h"

namespace game {

// A flag that several holders share.
class BoolRef : public engine::Object {
public:
    BoolRef() = default;
    explicit BoolRef(bool v) : val(v) {}
    static engine::Ref<BoolRef> Make(bool v) { return engine::MakeRef<BoolRef>(v); }

    bool val = false;

    BOOST_DESCRIBE_CLASS(BoolRef, (), (val, Make), (), ())
};

}  // namespace game
