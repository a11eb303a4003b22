#pragma once

#include "puzzle/core/tables/ZTable.h"

namespace game {

// Tuning values. Only row 1 is read, and most columns only by scripts.
struct GameConfigRow : ZTableRow {
    static constexpr std::string_view key = "game_config";

    int Id = 0;
    float TipsStayTime = 0;
    int ShowAdLevel = 0;
    int ShowBannerLevel = 0;
    int InterstitialAdsBackstageCd = 0;
    int PurchaseRemoveAds = 0;
    int MaxEnergy = 0;
    int PerEnergyRecoverCd = 0;
    int RefillEnergyPrice = 0;
    int EnterM3Energy = 0;
    int SuccessM3Energy = 0;
    int M3BuyStepNum = 0;
    int M3BuyTimeNum = 0;
    int VideoAdsRewardCoin = 0;
    int RemoveAdsGuideCd = 0;
    int VideoAdsReduceNum = 0;
    float VideoAdsReduceRatio = 0;
    int ItemRecommendMin = 0;
    int ItemRecommendMax = 0;
    int M3ResStepLineH = 0;
    int M3ResStepLineV = 0;
    int M3ResStepBomb = 0;
    int BuyenergyPrice = 0;
    int M3LineHRewardCoin = 0;
    int M3LineVRewardCoin = 0;
    int M3BombRewardCoin = 0;
    int M3SquareEraseRewardCoin = 0;
    int M3ColorEraseRewardCoin = 0;
    int M3MaxEnergy = 0;
    int M3EnergyNum = 0;
    int M3EnergyOpenLevel = 0;
    int M3LimitCombineMax = 0;
    int ItemRandomNum = 0;
    int EnterLife = 0;
    int LevelChestUnlockLv = 0;
    int FirstRateLevel = 0;
    int RateUsCd = 0;
    int RateRewardCoin = 0;
    int M3EnergyBombCapacity = 0;
    int BeginnerPackRecommendLevel = 0;
    float M3DropWeightRatio = 0;
    int M34ElementsChange = 0;
    int M35ElementsChange = 0;
    int M36ElementsChange = 0;
    int M3CoinLevelMultiplyStart = 0;
    std::array<int, 2> M3CoinLevelMultiplyRatio{};
    std::array<int, 2> M3CoinLevelMultiplyGem{};
    int M3CoinLevelCoinValue = 0;
    int FbGemReward = 0;
    int HideUiUnlockFurGroup = 0;
    int FbLoginGuide = 0;
    int FriendEverydayEnergyLimit = 0;
    int InitCoin = 0;
    int InitGem = 0;
    int ShareResourceVersion = 0;
    int ShareWinConstantCd = 0;
    int RecommendUpdateGuide = 0;
    int InterstitialAdsChangeRoomCd = 0;
    int AbtestVersion = 0;
    int WeeklyChRestartGem = 0;
    int WeeklyChPlayStartLevel = 0;
    int WeeklyChStartMoves = 0;
    int WeeklyChPlayRestartGem = 0;
    int WeeklyChMovesRcvCd = 0;
    int WeeklyChMovesRcvNum = 0;
    int WeeklyChMovesRcvGem = 0;
    int WeeklyChStageClearNum = 0;
    int MailFurnitureExchangeCoin = 0;
    int M3DifficultyOpenLevel = 0;
    int WeeklyChResetIsOpen = 0;
    int RepayPackCd = 0;
    int UnpayPackCd = 0;
    int RankStartLevel = 0;
    int StageBoosterChangeTicket = 0;
    int AirplaneChangeCoin = 0;
    int AirplaneChangeTicket = 0;
    int DailyQuestUiDisplay = 0;
    int FestivalGiftWeightBooster = 0;
    int FestivalGiftWeightCurrency = 0;
    int FestivalGiftNumCurrency = 0;
    int FestivalGiftWeightGem = 0;
    int FestivalGiftNumGem = 0;
    int RateSuccessCd = 0;
    int M3AnimationSkipOpenLevel = 0;

    static constexpr ColumnKey oddKeys[] = {{"M34ElementsChange", "m3_4_elements_change"},
                                            {"M35ElementsChange", "m3_5_elements_change"},
                                            {"M36ElementsChange", "m3_6_elements_change"},
                                            {"ShareWinConstantCd", "share_win_constant_cd "}};

    static constexpr int M3CoinLevelMultiplyRatioCount = 2;
    static constexpr int M3CoinLevelMultiplyGemCount = 2;
    int GetM3CoinLevelMultiplyRatioByIndex(int i) const { return i == 0 || i == 1 ? M3CoinLevelMultiplyRatio[i] : -1; }
    int GetM3CoinLevelMultiplyGemByIndex(int i) const { return i == 0 || i == 1 ? M3CoinLevelMultiplyGem[i] : -1; }
};
BOOST_DESCRIBE_STRUCT(
    GameConfigRow, (ZTableRow),
    (Id, TipsStayTime, ShowAdLevel, ShowBannerLevel, InterstitialAdsBackstageCd, PurchaseRemoveAds, MaxEnergy,
     PerEnergyRecoverCd, RefillEnergyPrice, EnterM3Energy, SuccessM3Energy, M3BuyStepNum, M3BuyTimeNum,
     VideoAdsRewardCoin, RemoveAdsGuideCd, VideoAdsReduceNum, VideoAdsReduceRatio, ItemRecommendMin, ItemRecommendMax,
     M3ResStepLineH, M3ResStepLineV, M3ResStepBomb, BuyenergyPrice, M3LineHRewardCoin, M3LineVRewardCoin,
     M3BombRewardCoin, M3SquareEraseRewardCoin, M3ColorEraseRewardCoin, M3MaxEnergy, M3EnergyNum, M3EnergyOpenLevel,
     M3LimitCombineMax, ItemRandomNum, EnterLife, LevelChestUnlockLv, FirstRateLevel, RateUsCd, RateRewardCoin,
     M3EnergyBombCapacity, BeginnerPackRecommendLevel, M3DropWeightRatio, M34ElementsChange, M35ElementsChange,
     M36ElementsChange, M3CoinLevelMultiplyStart, M3CoinLevelMultiplyRatio, M3CoinLevelMultiplyGem,
     M3CoinLevelCoinValue, FbGemReward, HideUiUnlockFurGroup, FbLoginGuide, FriendEverydayEnergyLimit, InitCoin,
     InitGem, ShareResourceVersion, ShareWinConstantCd, RecommendUpdateGuide, InterstitialAdsChangeRoomCd,
     AbtestVersion, WeeklyChRestartGem, WeeklyChPlayStartLevel, WeeklyChStartMoves, WeeklyChPlayRestartGem,
     WeeklyChMovesRcvCd, WeeklyChMovesRcvNum, WeeklyChMovesRcvGem, WeeklyChStageClearNum, MailFurnitureExchangeCoin,
     M3DifficultyOpenLevel, WeeklyChResetIsOpen, RepayPackCd, UnpayPackCd, RankStartLevel, StageBoosterChangeTicket,
     AirplaneChangeCoin, AirplaneChangeTicket, DailyQuestUiDisplay, FestivalGiftWeightBooster,
     FestivalGiftWeightCurrency, FestivalGiftNumCurrency, FestivalGiftWeightGem, FestivalGiftNumGem, RateSuccessCd,
     M3AnimationSkipOpenLevel, M3CoinLevelMultiplyRatioCount, M3CoinLevelMultiplyGemCount,
     GetM3CoinLevelMultiplyRatioByIndex, GetM3CoinLevelMultiplyGemByIndex))

class ZTableGameConfig : public ZTable<GameConfigRow> {
    BOOST_DESCRIBE_CLASS(ZTableGameConfig, (ZTable<GameConfigRow>), (), (), ())
};

}  // namespace game
