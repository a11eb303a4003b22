#pragma once

#include "config/records/MetaBase.h"

namespace game {

enum class FashionType { None, CityHall, NameBrand, ChatIcon, HeadIcon };
BOOST_DESCRIBE_ENUM(FashionType, None, CityHall, NameBrand, ChatIcon, HeadIcon)

enum class UnlockTimeType {
    ThreeDay,
    SevenDay,
    ThirtyDay,
    Permanent,
    SixtyDay,
    NightyDay,
    PreServed1,
    PreServed2,
    PreServed3,
    PreServed4,
    PreServed5
};
BOOST_DESCRIBE_ENUM(UnlockTimeType, ThreeDay, SevenDay, ThirtyDay, Permanent, SixtyDay, NightyDay, PreServed1,
                    PreServed2, PreServed3, PreServed4, PreServed5)

enum class UnlockMethod { None, CPpurchase, Gift, Default, Activity };
BOOST_DESCRIBE_ENUM(UnlockMethod, None, CPpurchase, Gift, Default, Activity)

enum class CityModelType { sprite = 1, objectTemplate };
BOOST_DESCRIBE_ENUM(CityModelType, sprite, objectTemplate)

// A skin for the city hall, the name plate, the chat icon or the head icon.
struct FashionMeta : MetaBase<FashionMeta> {
    struct BuffStruct {
        std::string propertyId;
        float value = 0;
    };
    using Buffs = std::optional<std::vector<BuffStruct>>;

    // One way to get the skin, and for how long.
    struct UnlockParams {
        UnlockTimeType timeType{};
        std::string itemId;
        UnlockMethod unlockMethod{};
        std::string value;
    };

    std::string icon, name, resource, bigIcon, skinDec, briefTitle, briefIntroduction;
    bool shop;
    FashionType fashionType;

    CityModelType modelType;
    std::vector<UnlockParams> unlockParameters;
    Buffs activeBuff, unlockBuff;  // while it is worn, and once it is unlocked

    bool IsDefaultUnlock() const;

    // The skins that the shop doesn't sell.
    static std::vector<const FashionMeta*> GetDefaultMetas();
    static std::vector<const FashionMeta*> GetByType(FashionType type);

    // From "301|0.05,302|2". A value that is no number counts as 0; a missing one throws.
    static Buffs GenBuffArray(std::string_view rawString);

    void UpdatePropertyFrom(const MetaRow& row) override;
};
BOOST_DESCRIBE_STRUCT(FashionMeta::BuffStruct, (), (propertyId, value))
BOOST_DESCRIBE_STRUCT(FashionMeta::UnlockParams, (), (timeType, itemId, unlockMethod, value))
DESCRIBE_RECORD(FashionMeta, (icon, name, resource, bigIcon, skinDec, briefTitle, briefIntroduction, shop, fashionType),
                (modelType, unlockParameters, activeBuff, unlockBuff, IsDefaultUnlock, GetDefaultMetas, GetByType,
                 GenBuffArray))

}  // namespace game
