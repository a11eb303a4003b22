#include "config/constants/MapPlaceConfig.h"

#include "engine/core/Random.h"
#include "engine/core/math/Quaternion.h"
#include "foundation/threading/timers/RealTimer.h"

#include <numeric>

namespace game {
namespace {

std::vector<engine::Vector3> AttackPlaces(int direction) {
    const auto turn = engine::Quaternion::Euler(0, 0, 45.0f * static_cast<float>(direction));
    std::vector<engine::Vector3> places;
    for (const float y : {0.0f, 1.0f, 2.0f, 3.0f, 4.0f}) {
        for (const float x : {-0.5f, 0.5f, -1.5f, 1.5f, -2.5f, 2.5f}) places.push_back(turn * engine::Vector3{x, y, 0});
    }
    return places;
}

}  // namespace

// clang-format off
const MapPlaceConfig::Names MapPlaceConfig::plainList{
    "bush_1", "bush_2", "mushroom_1", "mushroom_2", "tree_1", "tree_2", "tree_3", "tree_4", "tree_5", "tree_d_1",
    "tree_d_2", "tree_d_3", "cao_4"};
const MapPlaceConfig::Names MapPlaceConfig::forestList{
    "DaShu_1", "DaShu_2", "DaShu_3", "DaShu_4", "DaShu_5", "GuanMu_1", "GuanMu_2", "GuanMu_3", "GuanMu_4", "GuanMu_5",
    "GuanMu_6", "QiuShu_1", "QiuShu_2", "QiuShu_3", "QiuShu_4", "SongShu_1", "SongShu_2", "SongShu_3", "YeZiShu_1",
    "HuangShu_1", "DaShiTouDui_1", "DaShiTouDui_2", "DaShiTouDui_3", "DaShiTouDui_4", "SanLuoDeShiTou_1",
    "SanLuoDeShiTou_2"};
const MapPlaceConfig::Names MapPlaceConfig::ironList{"tiekuang_1"};
const MapPlaceConfig::Names MapPlaceConfig::stoneList{"shikuang_1"};
const MapPlaceConfig::Names MapPlaceConfig::shanList{"shan01", "shan02", "shan03", "shan04", "shan05", "shan06"};
const MapPlaceConfig::Names MapPlaceConfig::decorateList{
    "shitoutui01", "shitoutui02", "shitoutui03", "shu01", "shu02", "shu03", "shu04", "shuikeng01", "shuikeng02",
    "shuikeng03", "shitoutui04", "shitoutui05", "shitoutui06", "shu05", "shu06", "shuikeng04", "shuikeng05",
    "shitoutui07", "shitoutui08", "shuikeng06"};
const MapPlaceConfig::Names MapPlaceConfig::midDecorateList{
    "", "", "", "shu01", "shu02", "shu03", "shu01", "", "", "", "", "", "", "shu02", "shu03", "", "", "", "", ""};
const MapPlaceConfig::Names MapPlaceConfig::farDecorateList{
    "shu01", "shu02", "shu03", "shu01", "shu02", "shu03", "shu04", "shu01", "shu02", "shu03", "shu04", "shu01", "shu02",
    "shu05", "shu06", "shu01", "shu02", "shu03", "shu04", "shu04"};
MapPlaceConfig::Names MapPlaceConfig::FEI_XU_ASSET{"feixu", "feixu2", "feixu3"};

const std::vector<engine::Vector3> MapPlaceConfig::monsterDefaultAttackPos = AttackPlaces(0);
std::vector<std::vector<engine::Vector3>> MapPlaceConfig::monsterAttackPosMap{
    AttackPlaces(0), AttackPlaces(1), AttackPlaces(2), AttackPlaces(3),
    AttackPlaces(4), AttackPlaces(5), AttackPlaces(6), AttackPlaces(7)};
// clang-format on

int MapPlaceConfig::monsterStyleRnd() {
    static const int seed = static_cast<int>(RealTimer::WholeSeconds());
    return seed;
}

std::vector<int> MapPlaceConfig::GenerateRandomIndexList(int count) {
    std::vector<int> indices(std::max(count, 0));
    std::iota(indices.begin(), indices.end(), 0);
    for (int i = 0; i < count; ++i) {
        const int first = engine::Random::Int(0, count);
        std::swap(indices[first], indices[engine::Random::Int(0, count)]);
    }
    return indices;
}

}  // namespace game
