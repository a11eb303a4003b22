/*
 * Registers the wall zombie types and other city zombie types with engine::Types in one call,
 * nested enums included. The spawners' header only forward-declares AudioClip and PositionTween,
 * which is why engine headers for sound and tweens are included here too.
 */
#include "city/CityTypes.h"
#include "city/zombies/WallZombieSpawners.h"
#include "city/zombies/ZombieFigures.h"
#include "engine/core/types/TypeOf.h"
#include "engine/media/AudioSource.h"
#include "engine/widgets/tweens/WidgetTweens.h"
#include "map/units/instancing/SmartZombieRenderer.h"
#include "ui/lists/animation/CustomSkinnedMeshRenderer.h"

namespace game {

void AddCityZombieTypes() {
    engine::Types::Add<WallSurroundZombieSpwan, WallSurroundZombieSpwan_NEW, WallAttackedInfo,
                       WallSurroundZombieAudioPlayer, WallWalker, WallZombieAnimController,
                       WallZombieAnimController::WallZombieState, WallZombieAnimController_NEW, ZombieNPCContriller,
                       ZombieNPCContriller::AnimState, ZombieGroupComponent, RandomSprite>();
}

}  // namespace game
