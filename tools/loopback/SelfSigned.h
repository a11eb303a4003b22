#pragma once

#include <string>

namespace loopback {

// A fresh key and its certificate for 127.0.0.1, both as PEM. Nobody trusts it unless told to.
struct SelfSigned {
    std::string key;
    std::string certificate;

    static SelfSigned Make();
};

}  // namespace loopback
