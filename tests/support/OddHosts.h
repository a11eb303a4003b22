#pragma once

namespace support {

// A name whose server never answers, as without a network: the resolver gives up on it after 10 s, whoever asks.
inline constexpr const char* silentHost = "silent.test";

// How many are waiting for that.
int CountWhoAskForSilentHost();

// A name with two addresses: 127.0.0.2 and then 127.0.0.1.
inline constexpr const char* doubleHost = "double.test";

}  // namespace support
