#include "puzzle/core/tables/ZTableAudio.h"

#include "engine/core/Json.h"
#include "engine/core/Log.h"

namespace game {
namespace {

namespace json = boost::json;

const json::value& Cell(const json::value& row, std::string_view key) {
    static const json::value absent;
    const json::value* cell = row.is_object() ? row.get_object().if_contains(key) : nullptr;
    return cell ? *cell : absent;
}

int IntCell(const json::value& row, std::string_view key) {
    const int64_t* number = Cell(row, key).if_int64();
    return number ? static_cast<int>(*number) : 0;
}

std::string TextCell(const json::value& row, std::string_view key) {
    const json::string* text = Cell(row, key).if_string();
    return text ? std::string(*text) : "";
}

std::string_view KindName(const json::value& value) {
    if (value.is_number()) return "NUMBER";
    if (value.is_string()) return "STRING";
    if (value.is_object()) return "OBJECT";
    return value.is_bool() ? "BOOL" : "NULL";
}

}  // namespace

void ZTableAudio::LoadTable(std::string_view content) {
    entries.clear();
    _entryByID.Clear();

    json::value rows;
    try {
        if (!content.empty()) rows = engine::ParseJson(content);
    } catch (const engine::JsonError& damage) {
        return engine::Log::Error(damage.what());
    }
    if (!rows.is_array()) {
        throw ZTableException(
            fmt::format("Invalid Input data error, not valid json array! type is {}", KindName(rows)));
    }

    for (const json::value& row : rows.get_array()) {
        const auto entry = MakeRef<Entry>();
        entry->Id = IntCell(row, "id");
        entry->Type = IntCell(row, "type");
        entry->Resource = TextCell(row, "resource");
        entry->MaxCount = IntCell(row, "max_count");
        entry->MinInterval = IntCell(row, "min_interval");
        entry->Overrun = IntCell(row, "overrun");
        entry->IsLocalization = IntCell(row, "is_localization");
        entry->Scenes = IntCell(row, "scenes");
        _entryByID.Set(entry->Id, entry);
        entries.push_back(entry);
    }
}

}  // namespace game
