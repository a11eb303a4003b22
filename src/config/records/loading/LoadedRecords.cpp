#include "config/records/loading/LoadedRecords.h"

#include <charconv>

namespace game {
namespace {

// The number whose decimal text this is: not for "007" or "-0", which are other ids than 7 and 0.
std::optional<int> AsNumber(std::string_view id) {
    int number = 0;
    const auto [end, error] = std::from_chars(id.data(), id.data() + id.size(), number);
    if (error != std::errc() || end != id.data() + id.size()) return std::nullopt;
    if (id != "0" && id[id.starts_with('-')] == '0') return std::nullopt;
    return number;
}

}  // namespace

IMeta* LoadedRecords::Find(int id) const {
    const auto found = _byNumber.find(id);
    return found == _byNumber.end() ? nullptr : found->second;
}

IMeta* LoadedRecords::Find(std::string_view id) const {
    const auto number = AsNumber(id);
    return number ? Find(*number) : _byText[id];
}

void LoadedRecords::Add(IMeta& record, std::string_view id) {
    if (const auto number = AsNumber(id)) {
        _byNumber.emplace(*number, &record);
    } else {
        _byText.Set(std::string(id), &record);
    }
    _inOrder.push_back(&record);

    const void* const whole[] = {dynamic_cast<const void*>(&record)};
    const ByteSpan bytes = std::as_bytes(std::span(whole));
    _array.insert(_array.end(), bytes.begin(), bytes.end());
}

void LoadedRecords::KeepIndexOf(const LoadedRecords& earlier) {
    if (!earlier._inOrder.empty() || earlier._index != earlier._ownIndex) _index = earlier._index;
}

}  // namespace game
