/*
 * Moves typed values on and off a blackboard, which holds plain Values. Of and Set convert in
 * opposite directions, and the two functions after them work on a hero's board through such keys.
 */
#include "city/heroes/HeroBoard.h"

#include "city/heroes/HeroEntity.h"
#include "city/model/MapLandVO.h"
#include "engine/core/types/TypeOf.h"

namespace game {

template <class T>
T BoardKey<T>::Of(const Blackboard& board) const {
    const Value value = board.Get(text);
    try {
        // An unset STATION_LAND therefore reads as 0, not as the -1 that means none.
        return value.IsNone() ? T() : engine::FromValue<T>(value);
    } catch (const engine::ValueError& failure) {
        throw engine::ValueError(fmt::format("\"{}\" of hero {}: {}", text, board.name, failure.what()));
    }
}

template <class T>
void BoardKey<T>::Set(Blackboard& board, const T& value) const {
    board.Set(text, engine::ToValue<T>(value));
}

// The bodies above are visible only here, so a key whose type is missing from this list compiles
// elsewhere but doesn't link.
template struct BoardKey<bool>;
template struct BoardKey<int64_t>;
template struct BoardKey<float>;
template struct BoardKey<std::string>;
template struct BoardKey<Vector3>;
template struct BoardKey<Value>;
template struct BoardKey<HeroState>;
template struct BoardKey<HeroQueueStatus>;
template struct BoardKey<HeroControlledType>;
template struct BoardKey<NpcAnimateType>;
template struct BoardKey<std::optional<MapCell>>;
template struct BoardKey<CellPath>;
template struct BoardKey<HeroEntity*>;
template struct BoardKey<MapLandVO*>;
template struct BoardKey<HeroControlledContext::Callback>;

bool IsHeroShown(const Blackboard& board) {
    return BlackboardName::ALL_VISIBLE.Of(board) && BlackboardName::VISIBLE.Of(board);
}

void ReportEnforcedCommand(Blackboard& board, bool success) {
    const HeroControlledContext::Callback callback = BlackboardName::ENFORCE_COMPLETE_CALLBACK.Of(board);
    // Unset after the call, this would wipe the callback of a command given from within the
    // callback.
    board.Unset(BlackboardName::ENFORCE_COMPLETE_CALLBACK);
    if (callback) callback({BlackboardName::HERO_CONTROLLED_TYPE.Of(board), success});
}

}  // namespace game
