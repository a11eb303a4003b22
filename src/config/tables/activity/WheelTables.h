#pragma once

#include "config/records/MetaBase.h"

namespace game {

// What the n-th spin of the lucky wheel costs, and the range of what it gives back.
struct ActivityZhuanPanMeta : MetaBase<ActivityZhuanPanMeta> {
    std::string feedbackRange;
    int times, group, costCp;

    int minFeedback, maxFeedback;

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(ActivityZhuanPanMeta, (feedbackRange, times, group, costCp), (minFeedback, maxFeedback))

// A named number of the lucky wheel.
struct ActivityZhuanPanNewSettingMeta : MetaBase<ActivityZhuanPanNewSettingMeta> {
    std::string name;
    int times;

    // 0 until a row of that name sets it. A later load without such a row leaves it.
    static int onePrice() { return Indexes().byName["onePrice"]; }
    static int fivePrice() { return Indexes().byName["fivePrice"]; }
    static int onePriceFirst() { return Indexes().byName["onePriceFirst"]; }
    static int onePriceSecond() { return Indexes().byName["onePriceSecond"]; }
    static int dailyTimes() { return Indexes().byName["dailyTimes"]; }

    struct Index {
        LastWins<std::string, int> byName;

        void KeepFrom(const Index& earlier) { byName = earlier.byName; }
    };
    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(ActivityZhuanPanNewSettingMeta, (name, times),
                (onePrice, fivePrice, onePriceFirst, onePriceSecond, dailyTimes))

// A chest for a number of spins.
struct ActivityZhuanPanExtraGiftMeta : MetaBase<ActivityZhuanPanExtraGiftMeta> {
    std::string rewordItem, boxPic, boxPicOpen;
    int group, times;
};
DESCRIBE_RECORD(ActivityZhuanPanExtraGiftMeta, (rewordItem, boxPic, boxPicOpen, group, times), ())

// A slot of the lucky wheel, with the chance that players are told.
struct ActivityZhuanPanShowMeta : MetaBase<ActivityZhuanPanShowMeta> {
    std::string item;
    int group, position;
    float showProbability;
};
DESCRIBE_RECORD(ActivityZhuanPanShowMeta, (item, group, position, showProbability), ())

}  // namespace game
