#pragma once

#include "config/records/MetaBase.h"

namespace game {

// The place of an asset bundle in the order of downloads, or of all whose names begin so.
//
// The three look-ups belong to the main thread. They keep what they have found, so a later load doesn't change them.
struct BundleSort_QRVMeta : MetaBase<BundleSort_QRVMeta> {
    std::string BundleName;
    int Sort, sn;
    int boolPre;  // 1: BundleName is a prefix

    // By the row of that very name, else by the first prefix that fits, else 100000.
    static int GetSortByBundleName(std::string_view bundleName);

    // The last row of that name, or null.
    static const BundleSort_QRVMeta* GetByBundleName(std::string_view bundleName);

    // The prefix rows, as of the first call.
    static std::span<const BundleSort_QRVMeta* const> GetHavePreBundleSort();
};
DESCRIBE_RECORD(BundleSort_QRVMeta, (BundleName, Sort, sn, boolPre),
                (GetSortByBundleName, GetByBundleName, GetHavePreBundleSort))

// The asset bundles that a function of the game needs.
struct BundleWithFunctionMeta : MetaBase<BundleWithFunctionMeta> {
    std::string function;
    std::vector<std::string> needBundle;
    int sn;
};
DESCRIBE_RECORD(BundleWithFunctionMeta, (function, needBundle, sn), ())

// The prompt that asks the player to rate the game in a store.
struct StarCommentMeta : MetaBase<StarCommentMeta> {
    std::string chapterTrigger, des_1, des_2, title, channel, channelIcon, mail, drop;
    bool showFiveStar;

    // The first one for this build's store, or null.
    static const StarCommentMeta* GetStarCommentMeta();

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(StarCommentMeta, (chapterTrigger, des_1, des_2, title, channel, channelIcon, mail, drop),
                (showFiveStar, GetStarCommentMeta))

// A text key with its text in each language.
struct Key_QRVMeta : MetaBase<Key_QRVMeta> {
    std::string Chinese, English, German, French, Italian, Russian, Polish, Korean, Spanish, Portuguese, Japanese,
        TraditionalChinese;
    std::string sn;  // the id

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(Key_QRVMeta,
                (Chinese, English, German, French, Italian, Russian, Polish, Korean, Spanish, Portuguese, Japanese,
                 TraditionalChinese),
                (sn))

// A kind of reminder.
struct RemindInfoMeta : MetaBase<RemindInfoMeta> {
    std::string icon, iconBg, parameter1;
    int priority, remindType;
};
DESCRIBE_RECORD(RemindInfoMeta, (icon, iconBg, parameter1, priority, remindType), ())

}  // namespace game
