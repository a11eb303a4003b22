#pragma once

#include "engine/core/Describe.h"

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace game {

// An absolute address taken apart. What it lacks is empty.
struct Uri {
    std::string AbsoluteUri;  // the whole, normalised
    std::string Scheme;
    std::string Host;
    int Port = -1;  // the scheme's usual one when none is written; -1 when there is none
    std::string AbsolutePath;
    std::string Query;  // without the "?"
};
BOOST_DESCRIBE_STRUCT(Uri, (), (AbsoluteUri, Scheme, Host, Port, AbsolutePath, Query))

// Further everyday helpers, beside CommonUtil. Any thread.
class CommonUtils {
public:
    // Every occurrence; nothing for no text. An empty target is a std::invalid_argument.
    static std::optional<std::string> ReplaceStr(std::optional<std::string> str, std::string_view target,
                                                 std::string_view replacement);

    // Throws FormatError for what is no absolute address.
    static Uri GetSystemUri(const std::string& url);

    // Hashes on a pool thread and answers on the main thread in a later frame. Only the digest in lower case matches,
    // and nothing matches a file that can't be read.
    static void CheckFileMD5(std::string filePath, std::string md5, std::function<void(bool)> callBack);

    // The device's clock since the epoch, rounded.
    static int64_t GetTimeStamp(bool isSeconds = true);

    // Milliseconds since the system started; wraps.
    static int GetTickCount();

    BOOST_DESCRIBE_CLASS(CommonUtils, (), (ReplaceStr, GetSystemUri, GetTimeStamp, GetTickCount), (), ())
};

}  // namespace game
