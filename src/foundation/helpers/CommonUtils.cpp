#include "foundation/helpers/CommonUtils.h"

#include "engine/text/Text.h"
#include "engine/time/Clock.h"
#include "foundation/io/FileUtils.h"
#include "foundation/text/DateTime.h"
#include "foundation/text/Parse.h"

#include <curl/curl.h>

#include <memory>

namespace game {
namespace {

std::string UrlPart(CURLU* url, CURLUPart which, unsigned flags = 0) {
    char* part = nullptr;
    curl_url_get(url, which, &part, flags);
    const std::unique_ptr<char, decltype(&curl_free)> owner(part, &curl_free);
    return part ? part : "";
}

// An address without "//" behind its scheme, such as "mailto:a@b.org" or "jar:file:///a.apk!/b".
std::optional<Uri> OpaqueUri(std::string_view url) {
    constexpr std::string_view schemeCharacters = "abcdefghijklmnopqrstuvwxyz0123456789+-.";
    const size_t colon = url.find(':');
    if (colon == url.npos || colon < 2) return std::nullopt;  // one letter is a drive

    std::string scheme(url.substr(0, colon));
    for (char& letter : scheme) letter += letter >= 'A' && letter <= 'Z' ? 'a' - 'A' : 0;
    const std::string rest = engine::ReplaceAll(url.substr(colon + 1), " ", "%20");
    const bool isScheme = scheme.front() >= 'a' && scheme.find_first_not_of(schemeCharacters) == scheme.npos;
    const bool needsSlashes = scheme == "http" || scheme == "https" || scheme == "ftp" || scheme == "file";
    if (!isScheme || needsSlashes || rest.empty() || rest.starts_with("//")) return std::nullopt;

    const std::string body = rest.substr(0, rest.find('#'));
    const size_t question = body.find('?');
    return Uri{.AbsoluteUri = scheme + ':' + rest,
               .Scheme = scheme,
               .Host = {},
               .AbsolutePath = body.substr(0, question),
               .Query = question == body.npos ? "" : body.substr(question + 1)};
}

int64_t DivideHalvesToEven(int64_t dividend, int64_t divisor) {
    if (dividend < 0) return -DivideHalvesToEven(-dividend, divisor);
    const int64_t quotient = dividend / divisor;
    return quotient + (2 * (dividend % divisor) + quotient % 2 > divisor);
}

}  // namespace

std::optional<std::string> CommonUtils::ReplaceStr(std::optional<std::string> str, std::string_view target,
                                                   std::string_view replacement) {
    if (!str) return std::nullopt;
    if (target.empty()) throw std::invalid_argument("ReplaceStr needs a text to look for");
    return engine::ReplaceAll(*str, target, replacement);
}

Uri CommonUtils::GetSystemUri(const std::string& url) {
    const bool hasNul = url.find('\0') != std::string::npos;
    if (std::optional<Uri> opaque = OpaqueUri(url); opaque && !hasNul) return *opaque;

    const std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> parsed(curl_url(), &curl_url_cleanup);
    if (hasNul || curl_url_set(parsed.get(), CURLUPART_URL, url.c_str(),
                               CURLU_NON_SUPPORT_SCHEME | CURLU_ALLOW_SPACE) != CURLUE_OK) {
        throw FormatError("'" + url + "' is no absolute address");
    }
    return {.AbsoluteUri = engine::ReplaceAll(UrlPart(parsed.get(), CURLUPART_URL), " ", "%20"),
            .Scheme = UrlPart(parsed.get(), CURLUPART_SCHEME),
            .Host = UrlPart(parsed.get(), CURLUPART_HOST),
            .Port = TryParse<int>(UrlPart(parsed.get(), CURLUPART_PORT, CURLU_DEFAULT_PORT)).value_or(-1),
            .AbsolutePath = UrlPart(parsed.get(), CURLUPART_PATH),
            .Query = UrlPart(parsed.get(), CURLUPART_QUERY)};
}

void CommonUtils::CheckFileMD5(std::string filePath, std::string md5, std::function<void(bool)> callBack) {
    FileUtils::CheckFileMD5(std::move(filePath), std::move(md5), std::move(callBack));
}

int64_t CommonUtils::GetTimeStamp(bool isSeconds) {
    const int64_t ticks = DateTime::UtcNow().Ticks() - DateTime::FromEpochSeconds(0).Ticks();
    return DivideHalvesToEven(ticks, DateTime::ticksPerMillisecond * (isSeconds ? 1000 : 1));
}

int CommonUtils::GetTickCount() {
    return engine::Clock::TickCount();
}

}  // namespace game
