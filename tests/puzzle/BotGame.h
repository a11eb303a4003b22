#pragma once

// Whole games of the default levels, played by the bot and watched by a referee. The benchmark plays them too.

#include "config/tables/puzzle/PuzzleTables.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "foundation/events/ZEventManager.h"
#include "puzzle/core/board/ZPatternUtil.h"
#include "puzzle/core/elements/ZTargetHelper.h"
#include "puzzle/core/level/ZEraseRandom.h"
#include "puzzle/flow/bot/ZBotAI.h"
#include "puzzle/flow/level/PuzzleMiniBattleInitData.h"
#include "puzzle/flow/level/ZEraseManager.h"

#include <filesystem>
#include <map>

namespace game {

// Calls visit(cell, layer, piece) for each slot in use.
inline void ForEachSlot(const ZEraseMap& map, const auto& visit) {
    for (const ZEraseCell* cell : map.Cells()) {
        for (uint32_t layer = 0; layer < uint32_t(ZElementLayer::COUNT); ++layer) {
            if (ZEraseElement* piece = cell->Get(ZElementLayer(layer))) visit(*cell, ZElementLayer(layer), *piece);
        }
    }
}

// Counts what a page's goal should have counted, only by looking at the board again and again.
class Tally {
public:
    Tally(const ZEraseMap& map, const ZEraseGoal& goal) : _pieces(PiecesOf(map)) {
        for (const auto& entry : goal.targets()) _counts[entry->target] = entry->current;
    }

    void Look(const ZEraseMap& map) {
        // Most ticks change nothing, and shall cost little.
        uint64_t sum = 0;
        ForEachSlot(map, [&](auto&, auto, ZEraseElement& piece) {
            sum += (uint64_t(piece.id()) << 8) * piece.id() + PortionsOf(piece);
            if (TickOffCaughtMouse(piece)) ++_counts[ZLvTarget::MOUSE];
        });
        if (std::exchange(_sum, sum) == sum) return;

        const Pieces before = std::exchange(_pieces, PiecesOf(map));
        std::vector<Seen> come;
        for (const auto& [id, seen] : _pieces) {
            if (!before.contains(id)) come.push_back(seen);
        }
        _counts[ZLvTarget::JAM] += int(std::ranges::count(come, ZLvTarget::JAM, &Seen::target));

        for (const auto& [id, was] : before) {
            const auto now = _pieces.find(id);
            _counts[was.target] += was.portions - (now == _pieces.end() ? 0 : now->second.portions);
            if (now != _pieces.end() || was.portions > 0) continue;
            const auto nextLevel = std::ranges::find_if(come, [&](const Seen& other) {
                return other.target == was.target && (other.level != was.level || was.level > 1);
            });
            if (nextLevel == come.end()) {
                ++_counts[was.target];
            } else {
                come.erase(nextLevel);
            }
        }
    }

    // Bread leaves no trace on the board.
    bool Agrees(const ZLevelTargetData& goal) {
        return goal.target == ZLvTarget::BREAD || _counts[goal.target] == goal.current;
    }

private:
    struct Seen {
        ZLvTarget target;
        int level;
        int portions;  // of a dish or cake, each of which counts
    };
    using Pieces = std::map<int, Seen>;

    // A hole that waits is an empty one to the rules, so each catch can be ticked off by making it that.
    static bool TickOffCaughtMouse(ZEraseElement& piece) {
        using enum ZEraseMouseHoleElement::HoleState;
        if (piece.name() != ZElementName::MOUSE_HOLE) return false;
        auto& hole = static_cast<ZEraseMouseHoleElement&>(piece);
        return hole.holeState == WAIT && std::exchange(hole.holeState, EMPTY) == WAIT;
    }

    static int PortionsOf(const ZEraseElement& piece) {
        if (piece.name() == ZElementName::DISH) return static_cast<const ZEraseDishElement&>(piece).dishCount;
        if (piece.name() != ZElementName::RAINBOW_CAKE) return 0;
        const std::vector<int>& colours = static_cast<const ZEraseTowelElement&>(piece).towelList;
        return int(colours.size() - std::ranges::count(colours, -1));
    }

    static Pieces PiecesOf(const ZEraseMap& map) {
        Pieces pieces;
        ForEachSlot(map, [&](auto&, auto, const ZEraseElement& piece) {
            const ZElementName portion = piece.name() == ZElementName::DISH ? ZElementName::PLANT : ZElementName::TOWEL;
            const int portions = PortionsOf(piece);
            pieces[piece.id()] = {ZTargetHelper::GetTarget(portions > 0 ? portion : piece.name()), piece.level(),
                                  portions};
        });
        return pieces;
    }

    uint64_t _sum = 0;
    Pieces _pieces;
    std::map<ZLvTarget, int> _counts;
};

// One game, without a screen. It needs the tables and a ZEraseLogic.
class BotGame {
public:
    static constexpr float tickSeconds = 0.02f;

    // How many levels there are, by their files: lists of cases are made before the tables are read.
    static int LevelCount() {
        const auto program = std::filesystem::read_symlink("/proc/self/exe");
        std::error_code notPacked;
        const std::filesystem::directory_iterator files(program.parent_path() / "../content/Level", notPacked);
        return int(
            std::ranges::count_if(files, [](auto& file) { return !file.path().stem().string().ends_with("-2"); }));
    }

    // The pages of each level.
    static std::vector<std::vector<int>> Levels() {
        std::vector<std::vector<int>> levels;
        for (const PuzzleMiniLevel_QRVMeta* page : PuzzleMiniLevel_QRVMeta::array()) {
            if (!page->json.ends_with("-2")) levels.emplace_back();
            levels.back().push_back(page->sn);
        }
        if (int(levels.size()) != LevelCount())
            throw std::logic_error("content/puzzle/levels and PuzzleMiniLevel_QRV.table don't have the same levels");
        return levels;
    }

    BotGame(std::vector<int> pages, int seed, std::vector<std::string> boosters = {}) : _bot(seed % 2 == 0) {
        ZEraseRandom::Generator().SetSeed(seed * 7919);  // neighbouring seeds would draw the same row, one draw apart
        engine::Random::Seed(seed);
        const auto game = MakeRef<PuzzleMiniBattleInitData>();
        game->LevelIds = std::move(pages);
        game->UsedItems = std::move(boosters);
        ZEraseManager::Instance().SendStartGameEvent(*game);
        level = ZEraseManager::Instance().eraseController;
        _bot.Init(level->eraseFlow());
        // Each response of the rules begins by reporting its score, so the tally sees them one by one.
        _responses = level->eraseRuntime().ScoreUpdateEvent.Add([this] {
            if (_look) _look();
        });
    }

    ~BotGame() {
        for (const auto& listener : _listeners) ZEventManager::Instance().RemoveListener(listener.Get());
    }

    void Tick() {
        level->FixedUpdate();
        level->Update(tickSeconds);
        ++ticks;
    }

    bool IsPlayersTurn() const { return !won && level->isWaitingForInput() && level->canOperate(); }
    Ref<ZBotAI::AIMove> Think() const { return _bot.GetMove(); }

    bool Make(const ZBotAI::AIMove& move) {
        ++moves;
        if (move.type == ZBotAI::AIMoveType::TAP) return level->DoubleTapElement(move.coFrom);
        return level->DragElement(move.coFrom, ZCoordinate::MakeDirection(move.coFrom, move.coTo));
    }

    // To the end, or to the first thing that must never be, which it tells. Against the clock the bot takes a second
    // over each move. A restless player also drags, taps and uses boosters anywhere and at any time.
    std::string PlayWatched(bool isRestless = false) {
        constexpr int mostTicks = 60'000;
        for (int restedTicks = 0; !won && _fault.empty() && ticks < mostTicks;) {
            WatchedTick();
            restedTicks = IsPlayersTurn() ? restedTicks + 1 : 0;
            if (restedTicks == 1) CheckRest();
            if (isRestless && Fidget()) {
                restedTicks = 0;
            } else if (restedTicks == (level->eraseRuntime().mode() == ZMapMode::TIME ? 50 : 1)) {
                WatchedMove();
            }
        }
        Expect(won.has_value(), "the game doesn't end");
        return _fault;
    }

    Ref<ZEraseMapController> level;
    std::optional<bool> won;  // once it is over
    int ticks = 0;
    int moves = 0;

private:
    void Expect(bool holds, std::string_view fault) {
        if (!holds && _fault.empty()) _fault = fmt::format("after move {}, at tick {}: {}", moves, ticks, fault);
    }

    void WatchedTick() {
        const ZEraseMap& map = *level->eraseMap();
        const auto goals = level->eraseRuntime().goal->targets();
        Tally& tally = _tallies.try_emplace(&map, map, *level->eraseRuntime().goal).first->second;
        _look = [&] { tally.Look(map); };
        Tick();
        std::exchange(_look, {})();
        for (const auto& goal : goals) {
            if (!tally.Agrees(*goal)) Expect(false, fmt::format("{} is miscounted", engine::EnumName(goal->target)));
        }
    }

    // Whether something has begun.
    bool Fidget() {
        constexpr std::array boosters = {"in_one_erase", "in_bomb_set", "in_shuffle", "in_line_erase_h",
                                         "in_line_erase_v"};
        const auto pick = [](int below) { return engine::Random::Int(0, below); };
        const ZCoordinate cell{pick(level->eraseMap()->width()), pick(level->eraseMap()->height())};
        if (won || !level->canOperate()) return false;
        if (level->CanUserBooster() && pick(4) == 0) {
            level->OnBooster(boosters[pick(boosters.size())], 0);
            return level->BoosterTapElement(cell);
        }
        if (pick(40) == 0) return level->DoubleTapElement(cell);
        return pick(20) == 0 && level->DragElement(cell, ZEraseDefine::ALL_DIRS[pick(4)]);
    }

    void CheckRest() {
        ZEraseMap& map = *level->eraseMap();
        ForEachSlot(map, [&](const ZEraseCell& cell, ZElementLayer layer, const ZEraseElement& piece) {
            const std::string what =
                fmt::format("{} in {}", engine::EnumName(piece.name()), cell.coordinate().ToString());
            const auto holdsIt = [&](ZCoordinate at) { return map.GetElement(at, layer) == &piece; };
            Expect(std::ranges::count(piece.GetCoordinates(), cell.coordinate()) == 1,
                   what + " doesn't cover that cell");
            Expect(std::ranges::all_of(piece.GetCoordinates(), holdsIt),
                   what + " is missing from a cell that it covers");
            Expect(piece.GetCommonValue(ZEraseElement::CommonIntKey::MATCHING) == 0, what + " is still held");
        });
        for (const ZEraseCell* cell : map.Cells()) {
            Expect(cell->BlockCount == 0 && cell->rocketTarget == 0,
                   cell->coordinate().ToString() + " is still blocked");
        }
        Expect(map.DropOneSeg().empty(), "pieces would still fall");
        Expect(ZPatternUtil::FindErasePatterns(map).empty(), "a match lies on the board");
    }

    void WatchedMove() {
        const std::vector<int> before = Fingerprint();
        const Ref<ZBotAI::AIMove> move = Think();
        Expect(Fingerprint() == before, "asking the bot has changed the board");
        Expect(move && Make(*move), "the bot has no move that is accepted");
    }

    std::vector<int> Fingerprint() const {
        const ZEraseFlow& flow = level->eraseFlow();
        std::vector<int> all = {flow.timeline().AllSegmentCount(), int(flow.spadeTarget.size())};
        ForEachSlot(*level->eraseMap(), [&](const ZEraseCell& cell, ZElementLayer, const ZEraseElement& piece) {
            using enum ZEraseElement::CommonIntKey;
            all.insert(all.end(), {piece.id(), int(piece.name()), piece.coordinate().GetHashCode(),
                                   cell.coordinate().GetHashCode(), cell.BlockCount, cell.rocketTarget, cell.canSwap(),
                                   cell.canDrop()});
            for (const auto key : {OPERATED, MATCHING, FALLING, LEVEL, SQUARE})
                all.push_back(piece.GetCommonValue(key));
        });
        return all;
    }

    ZBotAI _bot;
    std::map<const ZEraseMap*, Tally> _tallies;
    std::function<void()> _look;
    Subscription _responses;
    std::string _fault;
    std::vector<Ref<ZEventListener>> _listeners = {
        GameEvents::EraseGameFinish::Listen([this](auto* finish) { won = finish->success; }),
        GameEvents::EraseExitGame::Listen([this](auto*) { won = true; }),  // how a STORY level is won
    };
    Subscription _errors = engine::Log::onMainThread.Add([this](const engine::LogLine& line) {
        // A shuffle may fail, and a plane find no target.
        const bool isBadLuck = line.condition.starts_with("shuffleRound") || line.condition == "Square_Erase";
        Expect(line.kind == engine::LogKind::Log || line.kind == engine::LogKind::Warning || isBadLuck, line.condition);
    });
};

}  // namespace game
