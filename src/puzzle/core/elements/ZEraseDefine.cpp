#include "puzzle/core/elements/ZEraseDefine.h"

#include "engine/scene/Layers.h"
#include "engine/text/Text.h"
#include "puzzle/core/level/ZEraseRandom.h"
#include "puzzle/core/tables/ZTableManager.h"

namespace game {
namespace {

template <class Enum>
std::string_view LowerCaseName(Enum value) {
    static const std::vector<std::string> names = [] {
        std::vector<std::string> all;
        for (const engine::Enumerator& enumerator : engine::Enumerators<Enum>()) {
            all.push_back(engine::ToLower(enumerator.name));
        }
        return all;
    }();
    return names.at(size_t(value));
}

}  // namespace

bool ZEraseDefine::IsObstacleElement(ZElementGroup group) {
    using enum ZElementGroup;
    constexpr std::array obstacles = {COIN,    CIRRUS,         JELLY,    ICE,   WOOD,      HANOI,  STONE,
                                      SAFEBOX, COLLECTION_GEN, GIFT_BOX, SHELL, COLOR_BOX, LOGGERS};
    return std::ranges::count(obstacles, group) > 0;
}

std::string_view ZEraseDefine::GetGroupString(ZElementGroup group) {
    return LowerCaseName(group);
}

std::string_view ZEraseDefine::MsgFromPattern(PatternName pattern) {
    return LowerCaseName(pattern);
}

std::string_view ZEraseDefine::GetColorDesc(int color) {
    constexpr std::array names = {"blue", "yellow", "white", "green", "red", "purple"};
    return names[std::clamp(color, 1, 6) - 1];
}

int ZEraseDefine::M3_Layer() {
    return engine::Layers::Find("UI");
}

int ZEraseDefine::ElementLayerToOrder(ZElementLayer layer, bool isGround, ZElementGroup group) {
    using enum ZElementLayer;
    const int number = int(std::min(layer, COUNT));
    if (isGround && layer != SAND) return ElementLayerToOrder(OBJECT, false, ZElementGroup::NONE) - number;

    const bool isLow = layer == WOOD || group == ZElementGroup::DISH || group == ZElementGroup::RAINBOW_CAKE;
    const int base = isLow ? 250 : layer == ICE ? 350 : (int(COUNT) - number) * _elementLayerStep;
    return base + GetArgsByGroup(group);
}

int ZEraseDefine::GetArgsByGroup(ZElementGroup group) {
    switch (group) {
        case ZElementGroup::WOOD: return 1;
        case ZElementGroup::RAINBOW_CAKE: return 2;
        case ZElementGroup::DISH: return 3;
        case ZElementGroup::LOGGERS: return 4;
        default: return 0;
    }
}

ZDirection ZEraseDefine::MakeDirection(Vector2 from, Vector2 to) {
    const Vector2 way = to - from;
    if (std::abs(way.x) > std::abs(way.y)) return way.x < 0 ? ZDirection::LEFT : ZDirection::RIGHT;
    return way.y < 0 ? ZDirection::BOTTOM : ZDirection::TOP;
}

Vector2 ZEraseDefine::DirectionToVec(ZDirection direction) {
    using enum ZDirection;
    const auto has = [direction](ZDirection bit) { return (int(direction) & int(bit)) != 0; };
    return {has(LEFT) ? -1.0f : float(has(RIGHT)), has(TOP) ? 1.0f : has(BOTTOM) ? -1.0f : 0.0f};
}

std::vector<ZElementName> ZEraseDefine::BoosterToElements(std::string_view id) {
    using enum ZElementName;
    if (id == BOOSTER_AFTER_BOMB || id == BOOSTER_PRE_DOUBLE_BOMB) return {BOMB};
    if (id == BOOSTER_AFTER_LINE_H) return {LINE_H};
    if (id == BOOSTER_AFTER_LINE_V) return {LINE_V};
    if (id == BOOSTER_PRE_LINE_ERASE) return {ZEraseRandom::Range(0, 1) == 1 ? LINE_H : LINE_V};
    if (id == BOOSTER_AFTER_LINE_R) return {ZEraseRandom::Range(0, 1) == 1 ? LINE_V : LINE_H};
    if (id == BOOSTER_AFTER_COLOR_ERASE || id == BOOSTER_PRE_COLOR_ERASE) return {COLOR_ERASE};
    if (id == BOOSTER_AFTER_SQUARE_ERASE) return {SQUARE_ERASE};
    return {};
}

int ZEraseDefine::MagicToCoin(ZElementName name) {
    const GameConfigRow& config = ZTableManager::Instance().Config();
    switch (name) {
        case ZElementName::LINE_H: return config.M3LineHRewardCoin;
        case ZElementName::LINE_V: return config.M3LineVRewardCoin;
        case ZElementName::BOMB: return config.M3BombRewardCoin;
        case ZElementName::COLOR_ERASE: return config.M3ColorEraseRewardCoin;
        case ZElementName::SQUARE_ERASE: return config.M3SquareEraseRewardCoin;
        default: return 0;
    }
}

int ZEraseDefine::MagicToTicket(int index) {
    const int64_t every = ZTableManager::Instance().Config().StageBoosterChangeTicket;
    return every == 0 ? index == 0 : index % every == 0;
}

int ZEraseDefine::EnergyToCoin() {
    return ZTableManager::Instance().Config().AirplaneChangeCoin;
}

int ZEraseDefine::EnergyToTicket() {
    return ZTableManager::Instance().Config().AirplaneChangeTicket;
}

}  // namespace game
