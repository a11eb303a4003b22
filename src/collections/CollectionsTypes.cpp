#include "collections/CollectionsTypes.h"

#include "collections/BoolRef.h"
#include "collections/Cachable.h"
#include "collections/IntHashtable.h"
#include "collections/ScriptContainers.h"
#include "collections/ZPriorityQueue.h"
#include "collections/pools/ObjectPool.h"
#include "engine/core/types/TypeOf.h"

namespace game {

void AddCollectionsTypes() {
    engine::Types::Add<BoolRef, IntHashtable<engine::Value>, IntHashtable<std::string>, ZPriorityQueue<engine::Value>,
                       GameBase::ObjectPool, GameBase::ObjectPoolManager>();
    engine::Types::Add<ICloneable, CachableList<ICloneable>, ObjectCachableDictionary>();
    engine::Types::Add<ObjectList, DictionaryLong, DictionaryInt, DictionaryString, ObjectQueue, ObjectStack,
                       StackInt>();
}

}  // namespace game
