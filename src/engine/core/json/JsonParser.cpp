#include "engine/core/json/Json.h"

#include <fmt/format.h>
#include <boost/json/basic_parser_impl.hpp>

#include <algorithm>
#include <charconv>

namespace engine {
namespace {

namespace json = boost::json;

// Boost's own builder keeps the last of duplicate keys, and rounds some numbers wrongly.
class Builder {
public:
    static constexpr size_t max_object_size = json::object::max_size();
    static constexpr size_t max_array_size = json::array::max_size();
    static constexpr size_t max_key_size = json::string::max_size();
    static constexpr size_t max_string_size = json::string::max_size();

    json::value result;

    bool on_document_begin(json::error_code&) { return true; }
    bool on_document_end(json::error_code&) { return true; }
    bool on_object_begin(json::error_code&) { return Open(json::object()); }
    bool on_object_end(size_t, json::error_code&) { return Close(); }
    bool on_array_begin(json::error_code&) { return Open(json::array()); }
    bool on_array_end(size_t, json::error_code&) { return Close(); }
    bool on_key_part(json::string_view part, size_t, json::error_code&) { return Collect(part); }
    bool on_string_part(json::string_view part, size_t, json::error_code&) { return Collect(part); }
    bool on_number_part(json::string_view part, json::error_code&) { return Collect(part); }
    bool on_key(json::string_view last, size_t, json::error_code&) {
        _open.back().key = Collected(last);
        return true;
    }
    bool on_string(json::string_view last, size_t, json::error_code&) { return Add(json::string(Collected(last))); }
    bool on_int64(int64_t number, json::string_view, json::error_code&) { return Add(number); }
    bool on_uint64(uint64_t number, json::string_view, json::error_code&) { return Add(number); }
    bool on_double(double number, json::string_view last, json::error_code&) {
        const std::string text = Collected(last);
        std::from_chars(text.data(), text.data() + text.size(), number);
        return Add(number);
    }
    bool on_bool(bool flag, json::error_code&) { return Add(flag); }
    bool on_null(json::error_code&) { return Add(nullptr); }
    bool on_comment_part(json::string_view, json::error_code&) { return true; }
    bool on_comment(json::string_view, json::error_code&) { return true; }

private:
    struct Container {
        json::value value;
        std::string key;
    };

    bool Collect(json::string_view part) {
        _parts.append(part.data(), part.size());
        return true;
    }
    std::string Collected(json::string_view last) {
        Collect(last);
        return std::exchange(_parts, {});
    }

    bool Open(json::value container) {
        _open.push_back({std::move(container), {}});
        return true;
    }
    bool Close() {
        json::value closed = std::move(_open.back().value);
        _open.pop_back();
        return Add(std::move(closed));
    }
    bool Add(json::value value) {
        _parts.clear();
        if (_open.empty()) {
            result = std::move(value);
        } else if (json::array* array = _open.back().value.if_array()) {
            array->push_back(std::move(value));
        } else {
            _open.back().value.get_object().emplace(_open.back().key, std::move(value));
        }
        return true;
    }

    std::vector<Container> _open;
    std::string _parts;
};

}  // namespace

json::value ParseJson(std::string_view text) {
    if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);

    json::parse_options options;
    options.max_depth = 128;
    json::basic_parser<Builder> parser(options);
    json::error_code error;
    const size_t used = parser.write_some(false, text.empty() ? "" : text.data(), text.size(), error);
    if (!error && used < text.size()) error = json::error::extra_data;
    if (error) {
        throw JsonError(
            fmt::format("line {}: {}", 1 + std::ranges::count(text.substr(0, used), '\n'), error.message()));
    }
    return std::move(parser.handler().result);
}

}  // namespace engine
