/*
 * Defines plain records for hero-match battles: levels, their waves, formations, titan
 * difficulties, activity stages and block rates. Each struct derives from MetaBase with itself as
 * the argument and holds only data; no method here works on a field after it is read. The
 * DESCRIBE_RECORD under each struct names its fields again, so a field has to be added, renamed or
 * removed in both places. The second list of each description is empty, as none of these structs
 * declares derived members. No record holds a pointer to another.
 */
#pragma once

#include "config/records/MetaBase.h"

namespace game {

// A hero-match level of the story.
struct LevelInfo_QRVMeta : MetaBase<LevelInfo_QRVMeta> {
    std::string name, enemyPower, bossAnimation, conditionDes, conditionTitle;
    // The fields are grouped by C++ type rather than by subject, and the description below keeps
    // the same order.
    int isFormal, difficult, chapter, stage, type, battleSkill, battleSkill2, manaMax, manaCast, posX, posY,
        battlefield, showNum, energy, itemCoin, coinNum, dropID, firstDropID, battleData, superElement, bossSize,
        bossPosX, bossPosY, plotBattle, enterMissionData, winMissionData, attackMissionData, victoryMissionData,
        failedMissionData, firstEnterBattleData, enterBattleData, firstKillWaveData, killWaveData, startDrama, endDrama,
        sn;
    std::vector<int> unlock, p1xy, p2xy, p3xy, enemyList, bossList, itemShow, heroTeam, element, elementBoard,
        storyDownload;
    // Both levels of the list are optional: the whole value may be absent, and so may a single
    // entry between others. Check the outer value, then each entry, before reading the numbers.
    std::optional<std::vector<std::optional<std::vector<int>>>> victoryCondition, failureCondition;
};
DESCRIBE_RECORD(LevelInfo_QRVMeta,
                (name, enemyPower, bossAnimation, conditionDes, conditionTitle, isFormal, difficult, chapter, stage,
                 type, battleSkill, battleSkill2, manaMax, manaCast, posX, posY, battlefield, showNum, energy, itemCoin,
                 coinNum, dropID, firstDropID, battleData, superElement, bossSize, bossPosX, bossPosY, plotBattle,
                 enterMissionData, winMissionData, attackMissionData, victoryMissionData, failedMissionData,
                 firstEnterBattleData, enterBattleData, firstKillWaveData, killWaveData, startDrama, endDrama, sn,
                 unlock, p1xy, p2xy, p3xy, enemyList, bossList, itemShow, heroTeam, element, elementBoard,
                 storyDownload, victoryCondition, failureCondition),
                ())

// The waves of a level's enemies, and how often each element falls.
struct LevelData_QRVMeta : MetaBase<LevelData_QRVMeta> {
    int battleNum, battleType, enemy1, enemy2, boss1, boss2, endArray, sn;
    // The numbered enemy lists end at 4 and the rate lists at 5, so a loop over the numbers needs
    // its own bound for each.
    std::vector<int> monsterArray, enemyListEnd, enemyList1, enemyList2, enemyList3, enemyList4, elementRate1,
        elementRate2, elementRate3, elementRate4, elementRate5, dialogBefore, dialogAfter;
};
DESCRIBE_RECORD(LevelData_QRVMeta,
                (battleNum, battleType, enemy1, enemy2, boss1, boss2, endArray, sn, monsterArray, enemyListEnd,
                 enemyList1, enemyList2, enemyList3, enemyList4, elementRate1, elementRate2, elementRate3, elementRate4,
                 elementRate5, dialogBefore, dialogAfter),
                ())

// A formation: its places, their neighbours, and the order of attacks.
struct Array_QRVMeta : MetaBase<Array_QRVMeta> {
    std::string name, note;
    int difficult, posNum, posAdjust, totalHigh, atkPool, sn;
    // The `pos` and `near` lists both run from 1 to 5, while `atkFrist` starts without a number
    // and goes on to 4. The spelling `atkFrist` is repeated in the description, which has to match
    // the member exactly to compile.
    std::vector<int> posBoss, ringSize, posRow, pos1, pos2, pos3, pos4, pos5, near1, near2, near3, near4, near5,
        atkFrist, atkFrist2, atkFrist3, atkFrist4;
};
DESCRIBE_RECORD(Array_QRVMeta,
                (name, note, difficult, posNum, posAdjust, totalHigh, atkPool, sn, posBoss, ringSize, posRow, pos1,
                 pos2, pos3, pos4, pos5, near1, near2, near3, near4, near5, atkFrist, atkFrist2, atkFrist3, atkFrist4),
                ())

// A difficulty of the titan battle.
struct TitanDifficulties_QRVMeta : MetaBase<TitanDifficulties_QRVMeta> {
    std::string icon, watcherModel, watcherPic;
    // `btnName` is a number despite its name, so it can't be used as text directly.
    int difficulty, btnName, titan, heros, watcherHP, watcherInit, watcherRound, watcherNum, manaDeduction, itemCd,
        itemDuration, monsterId, sn;
    float watcherScale;
    std::vector<int> watcherPosition;
};
DESCRIBE_RECORD(TitanDifficulties_QRVMeta,
                (icon, watcherModel, watcherPic, difficulty, btnName, titan, heros, watcherHP, watcherInit,
                 watcherRound, watcherNum, manaDeduction, itemCd, itemDuration, monsterId, sn, watcherScale,
                 watcherPosition),
                ())

// A stage of the hero-match activity.
struct ActiveInfo_QRVMeta : MetaBase<ActiveInfo_QRVMeta> {
    std::string name, basicIcon;
    // Some fields share a name with LevelInfo_QRVMeta but not a type: `enemyPower` is a number
    // here and text there, `unlock` is one number here and a list there. Code meant for both
    // records has to allow for that.
    int activeMainType, activeType, needLevel, teamId, specialAttackId, difficult, stage, score, stageSE, openDay,
        nextSn, unlock, levelScore, levelTime, posX, posY, enemyPower, energy, dropID, battlefield, counterElement,
        battleSkill, battleSkill2, battleSkill3, battleSkill4, manaMax, manaCast, battleData, enterQuestData,
        winQuestData, attackQuestData, victoryQuestData, failedQuestData, firstEnterBattleData, enterBattleData,
        firstKillWaveData, killWaveData, sn;
    std::vector<int> showType, showID, showNumber, choseBuff, enemyList, bossList;
    std::vector<std::string> extraIcon;
};
DESCRIBE_RECORD(ActiveInfo_QRVMeta,
                (name, basicIcon, activeMainType, activeType, needLevel, teamId, specialAttackId, difficult, stage,
                 score, stageSE, openDay, nextSn, unlock, levelScore, levelTime, posX, posY, enemyPower, energy, dropID,
                 battlefield, counterElement, battleSkill, battleSkill2, battleSkill3, battleSkill4, manaMax, manaCast,
                 battleData, enterQuestData, winQuestData, attackQuestData, victoryQuestData, failedQuestData,
                 firstEnterBattleData, enterBattleData, firstKillWaveData, killWaveData, sn, showType, showID,
                 showNumber, choseBuff, enemyList, bossList, extraIcon),
                ())

// The rates of a board's first blocks.
struct InitialBlock_QRVMeta : MetaBase<InitialBlock_QRVMeta> {
    int InitialBlockRate, InitialBlockRateAW, sn;
};
DESCRIBE_RECORD(InitialBlock_QRVMeta, (InitialBlockRate, InitialBlockRateAW, sn), ())

// The rate of a special block.
struct SpecialBlock_QRVMeta : MetaBase<SpecialBlock_QRVMeta> {
    int SpecialBlockRate, sn;
};
DESCRIBE_RECORD(SpecialBlock_QRVMeta, (SpecialBlockRate, sn), ())

}  // namespace game
