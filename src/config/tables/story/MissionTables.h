#pragma once

#include "config/constants/MissionType.h"
#include "config/records/MetaBase.h"

namespace game {

// A chapter on the map of the story.
struct ChapterList_QRVMeta : MetaBase<ChapterList_QRVMeta> {
    std::string chapterName, chapterNumber, maskImage, maskSide, chapterBuildingIcon, normalImage, unlockImage,
        rewardBgImage, chapterOpen;
    int isFormal, unlock, mapPosX, mapPosY, iconPosX, iconPosY, itemCoin, coinNum, chapterBoxUnlock, chapterBoxDropID,
        hideTime, sn;
    float scale, mapScale;
};
DESCRIBE_RECORD(ChapterList_QRVMeta,
                (chapterName, chapterNumber, maskImage, maskSide, chapterBuildingIcon, normalImage, unlockImage,
                 rewardBgImage, chapterOpen, isFormal, unlock, mapPosX, mapPosY, iconPosX, iconPosY, itemCoin, coinNum,
                 chapterBoxUnlock, chapterBoxDropID, hideTime, sn, scale, mapScale),
                ())

// The mission of a chapter, and the game's function that it unlocks.
struct ChapterMissionMeta : MetaBase<ChapterMissionMeta> {
    std::string title, bg, intro, reward, content, unlockFunctionPic, chapterDes, claimBtn;
    int isTest, chapterUnlock, unlockFunctionType;

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(ChapterMissionMeta,
                (title, bg, intro, reward, content, unlockFunctionPic, chapterDes, claimBtn, isTest, chapterUnlock,
                 unlockFunctionType),
                ())

// A main or side mission.
struct MissionMeta : MetaBase<MissionMeta> {
    std::string title, desc, para1, para2, para3, reward, onlineFinish, onlineVersion, icon;
    int level, missionGroup, sort, isArrow;
    MissionType type;

    std::string _desc;
    bool isMain;

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(MissionMeta,
                (title, desc, para1, para2, para3, reward, onlineFinish, onlineVersion, icon, level, missionGroup, sort,
                 isArrow, type),
                (_desc, isMain))

}  // namespace game
