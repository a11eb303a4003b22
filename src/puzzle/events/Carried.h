#pragma once

#include <cstdint>

// What events carry of the puzzle, declared only. Whoever sends or reads one includes the real header.
namespace game {

class ZEraseCurtainElement;
class ZEraseElement;
class ZEraseFlow;
class ZEraseMapData;
class ZEraseMapExtraData;
class ZEraseRuntimeData;
class ZGameDialogBase;

enum class ZDirection : uint8_t;
enum class ZElementName : uint32_t;
enum class ZEraseActionType : uint32_t;
enum class ZLvTarget : int32_t;
enum class ZMapLevelType : uint16_t;

}  // namespace game
