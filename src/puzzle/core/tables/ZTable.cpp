#include "puzzle/core/tables/ZTable.h"

#include "engine/core/Log.h"
#include "engine/core/json/Json.h"
#include "foundation/text/Format.h"
#include "puzzle/core/elements/ZEraseDefine.h"
#include "puzzle/core/framework/GameUtils.h"
#include "puzzle/core/tables/ZTableManager.h"

#include <set>

namespace game {
namespace {

namespace json = boost::json;

std::optional<json::value> ParseTableText(std::string_view content) {
    try {
        return content.empty() ? json::value() : engine::ParseJson(content);
    } catch (const engine::JsonError& damage) {
        engine::Log::Error(damage.what());
        return std::nullopt;
    }
}

std::string_view JsonKindName(const json::value& value) {
    if (value.is_number()) return "NUMBER";
    if (value.is_string()) return "STRING";
    if (value.is_object()) return "OBJECT";
    return value.is_bool() ? "BOOL" : "NULL";
}

template <class Row>
std::string KeyOfColumn(std::string_view field) {
    if constexpr (requires { Row::oddKeys; }) {
        for (const ZTableRow::ColumnKey& odd : Row::oddKeys) {
            if (odd.field == field) return std::string(odd.key);
        }
    }
    std::string key;
    for (const char letter : field) {
        const bool isCapital = letter >= 'A' && letter <= 'Z';
        if (isCapital && !key.empty()) key += '_';
        key += isCapital ? char(letter - 'A' + 'a') : letter;
    }
    return key;
}

// What scripts call it.
template <class Row>
std::string ConstantOfColumn(std::string_view field, std::string_view key) {
    if constexpr (requires { Row::oddKeys; }) {
        for (const ZTableRow::ColumnKey& odd : Row::oddKeys) {
            if (odd.field == field && !odd.constant.empty()) return std::string(odd.constant);
        }
    }
    std::string name = "KEY_";
    for (const char letter : key.substr(0, key.find_last_not_of(' ') + 1)) name += char(std::toupper(letter));
    return name;
}

template <class Row>
std::span<const std::string_view> UnreadKeys() {
    if constexpr (requires { Row::unreadKeys; }) return Row::unreadKeys;
    return {};
}

// Fills the fields of one row from its JSON object.
class RowReader {
public:
    RowReader(const json::value& source, ZTableRow& row, std::string_view table)
        : _source(source), _row(row), _table(table) {}

    void Read(const std::string& key, std::string& field) {
        Cell(key);
        field = _row.GetValue(key);
    }

    void Read(const std::string& key, int& field) {
        const json::value& cell = Cell(key);
        field = cell.is_int64() ? int(cell.get_int64()) : cell.is_uint64() ? int(cell.get_uint64()) : 0;
    }

    void Read(const std::string& key, float& field) {
        const json::value& cell = Cell(key);
        field = cell.is_number() ? float(cell.to_number<double>()) : 0;
    }

    void Read(const std::string& key, std::array<int, 2>& pair) {
        Read(key + "_1", pair[0]);
        Read(key + "_2", pair[1]);
    }

    template <class Enum>
    void Read(const std::string& key, Enum& field) {
        Cell(key);
        try {
            field = ZGame::GameUtils::ParseEnum<Enum>(_row.GetValue(key), true);
        } catch (const std::invalid_argument& unknown) {
            engine::Log::Error(fmt::format("{}, column {}: {}", _table, key, unknown.what()));
        }
    }

    // Once all fields are read: logs the columns that none of them has taken, but for those in `known`.
    void ReportRest(std::set<std::string>& known) const {
        if (!_source.is_object() || _source.get_object().size() == _cells) return;
        for (const auto& cell : _source.get_object()) {
            const std::string column = cell.key();
            if (_row.strDic.ContainsKey(column) || !known.insert(column).second) continue;
            engine::Log::Warning(fmt::format("{} has the column {}, but its rows have no such field", _table, column));
        }
    }

private:
    // Notes its text in the row too.
    const json::value& Cell(const std::string& key) {
        static const json::value absent;
        const json::value* cell = _source.is_object() ? _source.get_object().if_contains(key) : nullptr;
        _cells += cell != nullptr;
        _row.strDic.Set(key, cell && cell->is_string() ? std::string(cell->get_string()) : "");
        return cell ? *cell : absent;
    }

    const json::value& _source;
    ZTableRow& _row;
    std::string_view _table;
    size_t _cells = 0;  // that were there
};

template <class Row>
Ref<Row> ReadTableRow(const json::value& source, std::set<std::string>& unknownColumns) {
    const auto row = MakeRef<Row>();
    RowReader reader(source, *row, Row::key);
    using Fields = boost::describe::describe_members<Row, boost::describe::mod_public>;
    boost::mp11::mp_for_each<Fields>(
        [&](auto field) { reader.Read(KeyOfColumn<Row>(field.name), (*row).*field.pointer); });
    reader.ReportRest(unknownColumns);
    if constexpr (requires { row->Finish(); }) row->Finish();
    return row;
}

}  // namespace

ZTableException ZTableException::ErrorReader(std::string_view format, std::span<const Value> values) {
    std::vector<std::string> texts;
    for (const Value& value : values) texts.push_back(value.ToText());
    return ZTableException(FormatList(format, texts));
}

void M3ElementRow::Finish() {
    const int given = std::exchange(ErasePriority, std::clamp(ErasePriority, 1, ZEraseDefine::Max_Square_Priority));
    if (given == ErasePriority || (given == 0 && CanSelect != 1)) return;
    engine::Log::Error(fmt::format("m3_element, row {}: erase_priority {} is taken as {}", engine::EnumName(Id), given,
                                   ErasePriority));
}

template <class Row>
Value ZTable<Row>::LoadFromStr(std::string_view content) {
    const std::optional<json::value> parsed = ParseTableText(content);
    return parsed ? engine::ValueFromJson(*parsed) : Value();
}

template <class Row>
void ZTable<Row>::LoadTable(std::string_view content) {
    _entries.clear();
    _entryByID.Clear();

    const std::optional<json::value> rows = ParseTableText(content);
    if (!rows) return;
    if (!rows->is_array()) {
        throw ZTableException::ErrorReader("Invalid Input data error, not valid json array! type is {0}",
                                           std::array{Value(JsonKindName(*rows))});
    }
    const auto unread = UnreadKeys<Row>();
    std::set<std::string> unknownColumns(unread.begin(), unread.end());
    for (const json::value& source : rows->get_array()) {
        _entries.push_back(ReadTableRow<Row>(source, unknownColumns));
        _entryByID.Set(_entries.back()->Id, _entries.back());
    }
}

template <class Row>
void ZTable<Row>::CompleteFacts(engine::TypeInfo::Facts& facts) {
    if (*facts.id == typeid(ZTable)) return;  // its own table has them
    struct Constant {
        std::string name, key;
    };
    static auto& constants = *new std::deque<Constant>;
    static auto& fields = *new std::vector<engine::FieldInfo>;
    const auto add = [](std::string_view field, const std::string& key) {
        const Constant& constant = constants.emplace_back(ConstantOfColumn<Row>(field, key), key);
        fields.push_back({.name = constant.name,
                          .shape = engine::shapeOf<std::string>,
                          .isStatic = true,
                          .isPublic = true,
                          .isConst = true,
                          .member = &constant.key,
                          .address = [](const void* member, void*) { return const_cast<void*>(member); }});
    };
    boost::mp11::mp_for_each<boost::describe::describe_members<Row, boost::describe::mod_public>>([&](auto field) {
        const std::string key = KeyOfColumn<Row>(field.name);
        if constexpr (std::same_as<decltype(std::declval<Row>().*field.pointer), std::array<int, 2>&&>) {
            for (const char* end : {"_1", "_2"}) add(field.name, key + end);
        } else {
            add(field.name, key);
        }
    });
    for (const std::string_view key : UnreadKeys<Row>()) add({}, std::string(key));
    facts.fields = fields;
}

template class ZTable<M3ElementRow>;
template class ZTable<M3SwapRow>;
template class ZTable<M3MsgRow>;
template class ZTable<BoosterRow>;
template class ZTable<AudioRow>;
template class ZTable<M3GoalRow>;
template class ZTable<GameConfigRow>;
template class ZTable<WindAnimRow>;
template class ZTable<M3PraiseRow>;

}  // namespace game
