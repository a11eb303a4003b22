/*
 * Carries items, purchases and currency amounts between the code that causes a change and the code
 * that reacts to it. Most events with data are filled by a Sets object, in the order of its list.
 * The two that add items declare Create functions instead, because they offer a second form
 * without an item id.
 */
#pragma once

#include "foundation/events/ZGameEvent.h"

// Items, currency and the shop.
namespace game::GameEvents {

struct ShopRefresh : ZGameEventBase<ShopRefresh> {};
struct FestivalCurrency : ZGameEventBase<FestivalCurrency> {};
struct PriceBecameFree : ZGameEventBase<PriceBecameFree> {};
struct ShowEnergyDialog : ZGameEventBase<ShowEnergyDialog> {};

// Without an item id, it is 0.
struct UserAddItem : ZGameEventBase<UserAddItem> {
    int itemId = 0;
    int count = 0;
    std::string slot;
    bool delayed = false;
    std::string para;
    using ZGameEventBase::Create;
    // Declaring Create here would hide the base's, so the using line above keeps the base's forms
    // callable beside these two.
    static Ref<UserAddItem> Create(int itemId, int count, std::string slot, bool delayed, std::string para);
    // The first number is the count here: a call that starts with 5 and a slot means five of item
    // id 0, not item 5.
    static Ref<UserAddItem> Create(int count, std::string slot, bool delayed, std::string para);
};

// Without an item id, it is 0. No Create sets offsetIndex.
struct UserAddItemWithAnim : ZGameEventBase<UserAddItemWithAnim> {
    int itemId = 0;
    int count = 0;
    std::string slot;
    Vector3 startPos;
    // Stays 0 unless the sender writes to it after Create.
    int offsetIndex = 0;
    std::string para;
    using ZGameEventBase::Create;
    static Ref<UserAddItemWithAnim> Create(int itemId, int count, std::string slot, Vector3 startPos, std::string para);
    static Ref<UserAddItemWithAnim> Create(int count, std::string slot, Vector3 startPos, std::string para);
};

struct ChangeUserLevel : ZGameEventBase<ChangeUserLevel> {
    int delta = 0;
    std::string slot;
    static constexpr Sets<&ChangeUserLevel::delta, &ChangeUserLevel::slot> Create{};
};

struct IAP_PurchaseSuccess : ZGameEventBase<IAP_PurchaseSuccess> {
    int id = 0;
    static constexpr Sets<&IAP_PurchaseSuccess::id> Create{};
};

struct ShopBuyGold : ZGameEventBase<ShopBuyGold> {
    int id = 0;
    int price = 0;
    // Weak, so a handler must cope with a transform that has gone since the purchase was sent.
    Weak<Transform> transform;
    static constexpr Sets<&ShopBuyGold::id, &ShopBuyGold::price, &ShopBuyGold::transform> Create{};
};

struct ShopBuyDone : ZGameEventBase<ShopBuyDone> {
    int id = 0;
    int index = 0;
    bool success = false;
    static constexpr Sets<&ShopBuyDone::id, &ShopBuyDone::index, &ShopBuyDone::success> Create{};
};

struct Gem2Coin : ZGameEventBase<Gem2Coin> {
    int64_t CurrentCoin = 0;
    int64_t CurrentGem = 0;
    static constexpr Sets<&Gem2Coin::CurrentCoin, &Gem2Coin::CurrentGem> Create{};
};

struct GetCurrencyCount : ZGameEventBase<GetCurrencyCount> {
    int itemId = 0;
    // The event has no result field, so the count comes back through this callback, as a 64-bit
    // number.
    std::function<void(int64_t)> callBack;
    static constexpr Sets<&GetCurrencyCount::itemId, &GetCurrencyCount::callBack> Create{};
};

}  // namespace game::GameEvents
