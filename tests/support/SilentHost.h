#pragma once

namespace support {

// A name whose server never answers, as without a network: the resolver gives up on it after 10 s, whoever asks.
inline constexpr const char* silentHost = "silent.test";

// How many are waiting for that.
int CountWhoAskForSilentHost();

}  // namespace support
