#include "puzzle/core/level/LevelSketch.h"

#include "engine/core/json/Json.h"
#include "engine/text/Text.h"
#include "foundation/text/Split.h"
#include "puzzle/core/framework/GameUtils.h"
#include "puzzle/core/level/ZEraseMapData.h"
#include "puzzle/core/tables/ZTableManager.h"

#include <boost/json/serialize.hpp>

#include <map>

namespace game {
namespace {

class Sketch {
public:
    void ReadLine(std::string_view line) {
        line = engine::Trim(line.substr(0, line.find("//")));
        Words words = Split(line, ' ');
        std::erase(words, "");
        if (words.empty()) return;
        if (_inBoard) return ReadRow(words);
        if (words.size() < 3 || words[1] != "=") return ReadStatement(words[0], std::span(words).subspan(1));
        if (words[0].size() == 1) return Define(words[0][0], words[2], words.size() > 3 ? words[3] : "");
        Member(words[0]) = engine::ParseJson(line.substr(line.find('=') + 1));
        engine::FromJson(_file, *MakeRef<ZEraseMapData>(), {.strict = true});  // names a member that levels don't have
    }

    std::string Finish() {
        if (_rows.empty()) throw FormatError("There is no board");
        _width = int(_rows[0].size());
        Member("width") = _width;
        Member("height") = _rows.size();
        std::ranges::reverse(_rows);
        for (int y = 0; y < std::ssize(_rows); ++y) {
            for (int x = 0; x < _width; ++x) Draw({x, y});
        }
        if (Member("genPositions").is_null()) FeedFromTheEdge();

        for (auto& [layer, data] : _layers) {
            data.layer = engine::EnumName(layer);
            if (std::ranges::all_of(data.eleParams, &std::string::empty)) data.eleParams.clear();
            Append("layers", data);
        }
        return boost::json::serialize(_file);
    }

private:
    using Words = std::vector<std::string>;
    using Arguments = std::span<const std::string>;

    // What a character on the board stands for: a piece, or an entry in a list of cells.
    struct Symbol {
        ZElementName kind{};
        std::string param;
        std::string list;
    };

    void Define(char character, const std::string& meaning, const std::string& detail) {
        _symbols[character] = meaning == "in" ? Symbol{.list = detail} : Symbol{KindOf(meaning), detail};
    }

    void ReadStatement(std::string_view what, Arguments arguments) {
        if (what == "board") {
            _inBoard = true;
        } else if (what == "goal" && arguments.size() == 2) {
            ZGame::GameUtils::ParseEnum<ZLvTarget>(arguments[0]);
            Append("targets", ZEraseMapData::Target{arguments[0], Parse<int>(arguments[1])});
        } else if (what == "creator" || what == "special") {
            Append("creators", CreatorOf(arguments, what == "special" ? CreatorType::Special : CreatorType::Default));
        } else if (what == "gifts") {
            Member("magicBoxCreator") = JsonOf(CreatorOf(arguments, CreatorType::Default));
        } else if (what == "worm" && arguments.size() == 2) {
            Append("wormHole", ZEraseMapData::CoordinatePair{CellOf(arguments[0]), CellOf(arguments[1])});
        } else if (what == "rope" && arguments.size() > 1) {
            ZEraseMapData::RopeData rope{_ropes++, Parse<int>(arguments[0])};
            std::ranges::transform(arguments.subspan(1), std::back_inserter(rope.ropeCells), CellOf);
            Append("ropeList", rope);
        } else {
            throw FormatError(fmt::format("\"{}\" with {} arguments means nothing", what, arguments.size()));
        }
    }

    void ReadRow(const Words& cells) {
        if (!_rows.empty() && cells.size() != _rows[0].size()) throw FormatError("The rows differ in length");
        for (const std::string& cell : cells) {
            for (const char character : cell) {
                if (IsGenerator(character) || _symbols.contains(character)) continue;
                throw FormatError(fmt::format("'{}' is not defined", character));
            }
        }
        _rows.push_back(cells);
    }

    void Draw(ZCoordinate at) {
        Put(at, {ZElementName::RANDOM});
        for (const char character : _rows[at.y][at.x]) {
            if (IsGenerator(character)) {
                Append("genPositions", ZEraseMapData::GenPos{at.x, at.y, character - '0'});
            } else if (const Symbol& symbol = _symbols.at(character); symbol.list.empty()) {
                Put(at, symbol);
            } else {
                Append(symbol.list, at);
            }
        }
    }

    void Put(ZCoordinate at, const Symbol& piece) {
        const M3ElementRow* row =
            piece.kind > ZElementName::RANDOM ? ZTableManager::Instance().GetM3ElementByID(piece.kind) : nullptr;
        ZEraseMapData::LayerData& layer = _layers[row ? row->Layer : ZElementLayer::OBJECT];
        layer.elements.resize(_width * _rows.size(), "NULL");
        layer.eleParams.resize(layer.elements.size());
        layer.elements[at.x + at.y * _width] = engine::EnumName(piece.kind);
        layer.eleParams[at.x + at.y * _width] = piece.param;
    }

    // The top cell of each column.
    void FeedFromTheEdge() {
        if (Member("creators").is_null()) return;
        for (int x = 0; x < _width; ++x) {
            int y = int(_rows.size()) - 1;
            while (y >= 0 && _rows[y][x].find_first_of("#~") != std::string::npos) --y;
            if (y >= 0) Append("genPositions", ZEraseMapData::GenPos{x, y, 0});
        }
    }

    ZEraseMapData::CreatorData CreatorOf(Arguments entries, CreatorType type) const {
        ZEraseMapData::CreatorData creator{.creatorType = type};
        for (const std::string& entry : entries) {
            const Words parts = Split(entry, ':');
            const int weight = parts.size() > 1 ? Parse<int>(parts[1]) : 10;
            creator.elements.push_back({std::string(engine::EnumName(KindOf(parts[0]))), weight});
        }
        return creator;
    }

    ZElementName KindOf(std::string_view word) const {
        const auto symbol = word.size() == 1 ? _symbols.find(word[0]) : _symbols.end();
        return symbol != _symbols.end() ? symbol->second.kind : ZGame::GameUtils::ParseEnum<ZElementName>(word);
    }

    static bool IsGenerator(char character) { return character >= '0' && character <= '9'; }

    static ZCoordinate CellOf(std::string_view text) {
        const std::vector<int> numbers = SplitAs<int>(text, ',');
        if (numbers.size() != 2) throw FormatError(fmt::format("\"{}\" is no cell", text));
        return {numbers[0], numbers[1]};
    }

    static boost::json::value JsonOf(const auto& record) { return engine::ParseJson(engine::ToJson(record)); }

    // Makes the objects on the way: "levelProperty.levelType".
    boost::json::value& Member(std::string_view path) {
        boost::json::value* member = &_file;
        for (const std::string_view key : Parts(path, '.')) {
            member = &(member->is_object() ? member->get_object() : member->emplace_object())[key];
        }
        return *member;
    }

    void Append(std::string_view path, const auto& record) {
        boost::json::value& list = Member(path);
        (list.is_array() ? list.get_array() : list.emplace_array()).push_back(JsonOf(record));
    }

    // Boosters may land anywhere, unless the level says otherwise.
    boost::json::value _file = engine::ParseJson(R"({"version": 3, "itemBoosterConfig": {"normal": 10}})");
    std::map<char, Symbol> _symbols = {
        {'#', {ZElementName::NONE}},     {'~', {ZElementName::AIR}},         {'.', {ZElementName::EMPTY}},
        {'?', {ZElementName::RANDOM}},   {'a', {ZElementName::NORMAL_A}},    {'b', {ZElementName::NORMAL_B}},
        {'c', {ZElementName::NORMAL_C}}, {'d', {ZElementName::NORMAL_D}},    {'e', {ZElementName::NORMAL_E}},
        {'f', {ZElementName::NORMAL_F}}, {'-', {ZElementName::LINE_H}},      {'|', {ZElementName::LINE_V}},
        {'*', {ZElementName::BOMB}},     {'@', {ZElementName::COLOR_ERASE}}, {'+', {ZElementName::SQUARE_ERASE}},
    };
    std::vector<Words> _rows;
    std::map<ZElementLayer, ZEraseMapData::LayerData> _layers;
    int _width = 0;
    int _ropes = 0;
    bool _inBoard = false;
};

}  // namespace

std::string LevelFileFromSketch(std::string_view text) {
    Sketch sketch;
    int number = 0;
    for (const std::string_view line : Parts(text, '\n')) {
        ++number;
        try {
            sketch.ReadLine(line);
        } catch (const std::exception& fault) {
            throw FormatError(fmt::format("line {}: {}", number, fault.what()));
        }
    }
    return sketch.Finish();
}

}  // namespace game
