#pragma once

#include "foundation/Engine.h"

namespace game {

// A product of the store. A price row gives one (PayItemPriceMeta::AsProduct), and script classes may be one.
class IPlatformPayProduct : public virtual Object {
public:
    virtual std::string id() const = 0;
    virtual bool isSubscription() const = 0;

    BOOST_DESCRIBE_CLASS(IPlatformPayProduct, (), (id, isSubscription), (), ())
};

}  // namespace game
