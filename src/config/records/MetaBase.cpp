#include "config/records/MetaBase.h"

#include "engine/core/TypeInfo.h"
#include "foundation/log/OutputLogger.h"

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

struct LoadedRecords::Ids {
    boost::unordered_flat_map<int, IMeta*> numbers;
    ILDictionary<std::string, IMeta*> texts;  // the ids that aren't numbers
};

LoadedRecords::LoadedRecords() : _ids(std::make_unique<Ids>()) {}

LoadedRecords::~LoadedRecords() = default;

IMeta* LoadedRecords::Find(int id) const {
    const auto found = _ids->numbers.find(id);
    return found == _ids->numbers.end() ? nullptr : found->second;
}

IMeta* LoadedRecords::Find(std::string_view id) const {
    const auto number = AsNumber(id);
    return number ? Find(*number) : _ids->texts[id];
}

IMeta& LoadedRecords::Make() {
    indexHasRows = true;
    return *_made.emplace_back(New());
}

void LoadedRecords::Add(IMeta& record, std::string_view id) {
    if (const auto number = AsNumber(id)) {
        _ids->numbers.emplace(*number, &record);
    } else {
        _ids->texts.Set(std::string(id), &record);
    }
    _inOrder.push_back(&record);
    Append(record);
}

const IMeta* FindRecord(const LoadedRecords* records, std::string_view id, const std::type_info& recordClass) {
    if (id.empty()) {
        OutputLogger::Error(
            fmt::format(" Trying to read is null or empty id from Meta [{}]  ", engine::NameOf(recordClass)));
        return nullptr;
    }
    return records ? records->Find(id) : nullptr;
}

}  // namespace game
