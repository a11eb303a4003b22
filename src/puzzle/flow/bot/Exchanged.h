#pragma once

#include "puzzle/core/board/ZEraseMap.h"

namespace game {

// While it lives, the pieces of two cells have changed places.
class Exchanged {
public:
    Exchanged(ZEraseMap& map, ZCoordinate a, ZCoordinate b) : _map(map), _a(a), _b(b) { _map.SwapElement(_a, _b); }
    ~Exchanged() { _map.SwapElement(_a, _b); }
    Exchanged(const Exchanged&) = delete;
    Exchanged& operator=(const Exchanged&) = delete;

private:
    ZEraseMap& _map;
    ZCoordinate _a, _b;
};

}  // namespace game
