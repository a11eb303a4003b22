#include "loopback/ContentServer.h"

#include "engine/core/io/Files.h"
#include "engine/device/Application.h"
#include "engine/text/Text.h"

#include <fmt/format.h>

#include <charconv>

namespace loopback {
namespace {

using Fault = ContentServer::Fault;

// In a path, unlike a form, "+" is itself.
std::string NameOf(const HttpRequest& request) {
    return engine::Application::UnescapeUrl(engine::ReplaceAll(request.Path().substr(1), "+", "%2b"));
}

std::optional<size_t> RangeStart(std::string_view range) {
    constexpr std::string_view unit = "bytes=";
    if (!range.starts_with(unit) || !range.ends_with('-')) return std::nullopt;
    size_t start = 0;
    const auto read = std::from_chars(&range[unit.size()], &range.back(), start);
    return read.ec == std::errc() && read.ptr == &range.back() ? std::optional(start) : std::nullopt;
}

HttpReply Serve(const std::filesystem::path& folder, const std::string& name, std::optional<size_t> start) {
    const auto path = engine::TrySafeJoin(folder, name);
    std::optional<std::string> file = path ? engine::ReadTextFile(*path) : std::nullopt;
    if (!file) return {404, "There is no such file."};

    const size_t size = file->size();
    if (!start || size == 0) return {200, std::move(*file)};
    if (*start >= size) return {416, "The file is shorter.", {{"Content-Range", fmt::format("bytes */{}", size)}}};
    file->erase(0, *start);
    return {206, std::move(*file), {{"Content-Range", fmt::format("bytes {}-{}/{}", *start, size - 1, size)}}};
}

HttpReply Answer(const std::filesystem::path& folder, const ContentServer::Faults& faults, const HttpRequest& request) {
    const std::string name = NameOf(request);
    const Fault fault = faults ? faults(name) : Fault::None;
    if (fault == Fault::BadRequest) return {400, "This server is out of humour."};

    HttpReply reply =
        Serve(folder, name, fault == Fault::IgnoresRange ? std::nullopt : RangeStart(request.Header("Range")));
    const size_t size = reply.body.size();
    if (fault == Fault::BreaksOff) reply.breakOffAfter = size / 2;
    if (fault == Fault::Stalls) reply.stallAfter = size / 2;
    if (fault == Fault::ClaimsMore) reply.claimedLength = size + 1;
    if (fault == Fault::ClaimsLess) reply.claimedLength = size / 2;
    if (fault == Fault::Damages && size > 0) reply.body[size / 2] ^= 1;
    return reply;
}

}  // namespace

ContentServer::ContentServer(std::filesystem::path folder, Faults faults, HttpOptions options)
    : HttpServer(std::bind_front(Answer, std::move(folder), std::move(faults)), options) {}

}  // namespace loopback
