/*
 * Builds the two item events: in each pair the full Create fills the fields, and the one without
 * an item id calls it with 0.
 */
#include "puzzle/events/ShopEvents.h"

namespace game::GameEvents {

Ref<UserAddItem> UserAddItem::Create(int itemId, int count, std::string slot, bool delayed, std::string para) {
    using E = UserAddItem;
    // The call below must keep the order of this list; itemId and count are both int, so
    // exchanging them would still compile.
    constexpr Sets<&E::itemId, &E::count, &E::slot, &E::delayed, &E::para> create;
    return create(itemId, count, std::move(slot), delayed, std::move(para));
}

Ref<UserAddItem> UserAddItem::Create(int count, std::string slot, bool delayed, std::string para) {
    return Create(0, count, std::move(slot), delayed, std::move(para));
}

Ref<UserAddItemWithAnim> UserAddItemWithAnim::Create(int itemId, int count, std::string slot, Vector3 startPos,
                                                     std::string para) {
    using E = UserAddItemWithAnim;
    constexpr Sets<&E::itemId, &E::count, &E::slot, &E::startPos, &E::para> create;
    return create(itemId, count, std::move(slot), startPos, std::move(para));
}

Ref<UserAddItemWithAnim> UserAddItemWithAnim::Create(int count, std::string slot, Vector3 startPos, std::string para) {
    return Create(0, count, std::move(slot), startPos, std::move(para));
}

}  // namespace game::GameEvents
