#pragma once

#include "foundation/Engine.h"
#include "puzzle/core/board/ZCoordinate.h"

namespace game {

BOOST_DEFINE_ENUM_CLASS(ZEraseDropType, NORMAL, GENERATE, AIR, TRANS)

// The falls that a piece has made on the board and its view hasn't shown yet. The board doesn't wait for them.
struct ZDropInfo {
    struct Move {
        ZEraseDropType dropType{};
        ZCoordinate from;
        ZCoordinate to;
        int state = 0;           // GENERATE: 1 from a special generator. AIR and TRANS: 1 leaving, 2 entering
        bool triggered = false;  // the view has begun it

        BOOST_DESCRIBE_CLASS(Move, (), (dropType, from, to, state, triggered), (), ())
    };

    bool hasMove() const { return !moves.empty(); }
    bool isGen() const { return hasMove() && moves.front().dropType == ZEraseDropType::GENERATE; }
    const Move& currentMove() const { return moves.at(0); }

    void AddDrop(ZCoordinate from, ZCoordinate to, int state, ZEraseDropType type) {
        moves.push_back({type, from, to, state});
    }
    void finishCurrentMove() {
        if (hasMove()) moves.erase(moves.begin());
    }
    void Clear() { moves.clear(); }

    std::vector<Move> moves;  // the oldest first

    // The view's own.
    Vector2 position;
    bool isDropState = false;
    float fallingSpeed = 0;
};
BOOST_DESCRIBE_STRUCT(ZDropInfo, (),
                      (hasMove, isGen, currentMove, AddDrop, finishCurrentMove, Clear, moves, position, isDropState,
                       fallingSpeed))

}  // namespace game
