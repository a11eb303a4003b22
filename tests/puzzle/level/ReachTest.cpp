// Whether play on the default levels reaches all that the rules can do.

#include "LevelFixture.h"
#include "puzzle/core/tables/ZTableManager.h"
#include "puzzle/flow/messages/ZPatternHelper.h"

#include <set>

namespace game {
namespace {

// The rules log an action that they don't know. So each action of m3_msg is misspelt until it is first reached.
class ReachTest : public LevelFixture {
protected:
    ReachTest() {
        support::LoadDefaultTables();
        for (const Ref<M3MsgRow>& row : _tables.GetM3Msg().entries()) {
            if (row->Id.starts_with('_')) continue;
            ForEachAction(*row, [&](const std::string& column, const std::string& action) {
                const std::string name = action == "default" ? "default of " + row->Id : action;
                (action == "default" ? groups : actions).insert(name);
                _misspelt["?" + name].push_back({row, column, action});
                row->strDic.Set(column, "?" + name);
            });
        }
        for (const Ref<M3SwapRow>& row : _tables.GetM3Swap().entries()) {
            ForEachAction(*row, [&](auto&, const std::string& action) { swaps.insert(action); });
        }
    }

    // After the first seed, only a level with a piece that still has something to show.
    void Play(const std::vector<int>& pages, int seed) {
        BotGame game(pages, seed);
        ZEraseMapController& level = *game.level;
        if (seed > 1 && !HoldsWhatIsMissed(*level.eraseMap())) return;
        level.SwapSucceed = [&](ZCoordinate a, ZCoordinate b) { swaps.erase(SwapName(*level.eraseMap(), a, b)); };
        for (; !game.won && game.ticks < 20'000 && !HasReachedAll(); game.Tick()) {
            // A generator's two messages are their own actions, and pass the table by.
            if (!ZPatternHelper::curTargets().empty()) {
                std::erase_if(actions, [](const std::string& name) { return name.starts_with("universal_"); });
            }
            if (game.IsPlayersTurn()) TakeTurn(game);
        }
    }

    bool HasReachedAll() const { return groups.empty() && actions.empty() && swaps.empty(); }

    std::set<std::string> groups, actions, swaps;  // not reached yet

private:
    struct Cell {
        Ref<M3MsgRow> row;
        std::string column, action;
    };

    static void ForEachAction(const ZTableRow& row, const auto& visit) {
        for (const auto& [column, action] : ILDictionary(row.strDic)) {
            if (column != "id" && !action.empty()) visit(column, action);
        }
    }

    bool HoldsWhatIsMissed(const ZEraseMap& map) const {
        bool holds = !actions.empty();
        ForEachSlot(map, [&](auto&, auto, const ZEraseElement& piece) {
            const std::string group(piece.GetGroupString());
            holds |= groups.contains("default of " + group) || swaps.contains(group);
        });
        return holds;
    }

    std::string SwapName(const ZEraseMap& map, ZCoordinate a, ZCoordinate b) const {
        const auto groupAt = [&](auto at) {
            return map.GetElementOrEmpty(at, ZElementLayer::OBJECT)->GetGroupString();
        };
        return std::string(_tables.SwapAction(groupAt(a), groupAt(b)));
    }

    // A player who likes what is new, and now and then buys a bomb, or a continue with two specials side by side.
    void TakeTurn(BotGame& game) {
        constexpr std::array specials = {"line_h", "line_v", "bomb", "color_erase", "square_erase"};
        ZEraseMapController& level = *game.level;
        if (actions.contains("genBombWithoutScore") && level.eraseFlow().BoomSet({4, 4})) return;
        if (game.moves % 3 == 2 && !swaps.empty()) {
            level.Restart({specials[_continues % 5], specials[_continues / 5 % 5]}, true);
            ++_continues;
        }
        ZBotAI bot;
        bot.Init(level.eraseFlow());
        for (const Ref<ZBotAI::AIMove>& move : swaps.empty() ? ZBotAI::Moves() : bot.AllPossibleMoves()) {
            const bool isSwap = move->type == ZBotAI::AIMoveType::SWAP;
            if (isSwap && swaps.contains(SwapName(*level.eraseMap(), move->coFrom, move->coTo))) {
                return void(game.Make(*move));
            }
        }
        if (const Ref<ZBotAI::AIMove> move = game.Think()) game.Make(*move);
    }

    void OnLogged(std::string_view line) {
        if (!line.starts_with("No msg action: ?")) return;
        const size_t from = line.find('?');
        const std::string name(line.substr(from, line.find(',') - from));
        for (const Cell& cell : _misspelt.at(name)) cell.row->strDic.Set(cell.column, cell.action);
        groups.erase(name.substr(1));
        actions.erase(name.substr(1));
    }

    ZTableManager& _tables = ZTableManager::Instance();
    std::map<std::string, std::vector<Cell>> _misspelt;
    int _continues = 0;
    Subscription _logged =
        engine::Log::onMainThread.Add([this](const engine::LogLine& line) { OnLogged(line.condition); });
};

TEST_F(ReachTest, TheLevelsReachEveryGroupsHandlerEveryActionAndEverySwap) {
    ASSERT_FALSE(groups.empty() || actions.empty() || swaps.empty());
    for (int seed = 1; seed <= 20; ++seed) {
        for (const std::vector<int>& pages : BotGame::Levels()) {
            if (!HasReachedAll()) Play(pages, seed);
        }
    }
    EXPECT_THAT((std::array{groups, actions, swaps}), testing::Each(testing::IsEmpty()))
        << "No level in content/puzzle/levels brings these about; docs/puzzle.md tells how to write one";
}

}  // namespace
}  // namespace game
