#pragma once

#include "collections/Singleton.h"

namespace engine {
class Domain;
class Value;
}  // namespace engine

namespace game {

// Offers the native side to the scripts of HotFixFacade's domain. Main thread only.
class HotFixBinding : public Singleton<HotFixBinding> {
public:
    static HotFixBinding& instance() { return Instance(); }

    // Comes before the domain's Compile. Only the first call does anything. A failure to list the native types is
    // logged; any other reaches the caller.
    void Init();

    // The same for any domain, without a line in the log.
    static void OfferAll(engine::Domain& domain);

    // Names the callback types, so that scripts can write `Action(this.Method)` without a funcdef of their own.
    static void RegisterDelegate(engine::Domain& domain);

    // The native classes and interfaces that scripts derive from. Throws when one of them has an adaptor already.
    static void CrossBindingAdapter(engine::Domain& domain);

private:
    bool _isBind = false;
};

// Makes a script's Log::Info tell where it was called.
class HotFixRegisterRedirectMethod {
public:
    static void OnInit(engine::Domain& domain);
    static void DebugLog(const engine::Value& message);
};

}  // namespace game
