#include "puzzle/flow/handlers/Handlers.h"

namespace game {
namespace {

void Absorb(const ZMsgHit&) {}

}  // namespace

ZMsgAction FindGroupHandler(ZElementGroup group) {
    using enum ZElementGroup;
    switch (group) {
        case EMPTY: return Absorb;
        case NORMAL: return handlers::Normal;
        case LINE_H: return handlers::Line_H;
        case LINE_V: return handlers::Line_V;
        case BOMB: return handlers::Bomb;
        case COLOR_ERASE: return handlers::Color_Erase;
        case SQUARE_ERASE: return handlers::Square_Erase;
        case MATCH_BOMB: return handlers::MatchBomb;
        case ENERGY_BOMB: return handlers::EnergyBomb;
        case SAND: return handlers::Sand;
        case SAFEBOX: return handlers::SafeBox;
        case SHELL: return handlers::Shell;
        case COLOR_BOX: return handlers::ColorBox;
        case LOGGERS: return handlers::Loggers;
        case ROPE_HEAD: return handlers::RopeHead;
        case BREAD_MACHINE: return handlers::BreadMachine;
        case MOUSE_HOLE: return handlers::MouseHole;
        case DISH: return handlers::Dish;
        case RAINBOW_CAKE: return handlers::RainBowCake;
        case GIFT_BOX: return handlers::GiftBox;
        case COLLECTION_GEN: return handlers::CollectionGen;
        case BUBBLE_MACHINE: return handlers::BubbleMachine;
        case UNIVERSALGEN: return handlers::UniversalGen;
        default: return handlers::WearsDown(group) ? handlers::WearDown : nullptr;
    }
}

ZMsgAction FindActionHandler(std::string_view action) {
    using namespace handlers;
    using enum ZElementName;
    static constexpr std::pair<std::string_view, ZMsgAction> actions[] = {
        {"ignore", Absorb},
        {"hold", Absorb},
        {"genBomb", [](auto& hit) { GenByPattern(hit, BOMB); }},
        {"genLineH", [](auto& hit) { GenByPattern(hit, LINE_H); }},
        {"genLineV", [](auto& hit) { GenByPattern(hit, LINE_V); }},
        {"genColorErase", [](auto& hit) { GenByPattern(hit, COLOR_ERASE); }},
        {"genSquareErase", [](auto& hit) { GenByPattern(hit, SQUARE_ERASE); }},
        {"genBombWithoutScore", GenBombWithoutScore},
        {"turnSpecial", TurnSpecial},
        {"squareLineH", SquareLineH},
        {"squareLineV", SquareLineV},
        {"squareBomb", SquareBomb},
        {"magicTurnLineErase", MagicTurnLineErase},
        {"magicTurnBombErase", [](auto& hit) { MagicTurn(hit, BOMB); }},
        {"magicTurnSquareErase", [](auto& hit) { MagicTurn(hit, SQUARE_ERASE); }},
        {"rainBowCakeWithoutColor", RainBowCakeWithoutColor},
        {"colorBoxWithoutColor", ColorBoxWithoutColor},
        {"ropeWithoutColor", RopeHeadWithoutColor},
        {"genJam", GenJam},
        {"genSpreadSand", GenSpreadSand},
        {"genGardenSand", GenGardenSand},
        {ZEraseDefine::MSG_UNIVERSAL_FLY_TO_TARGET, UniversalFlyToTarget},
        {ZEraseDefine::MSG_UNIVERSAL_CREATE_ELEMENT, UniversalGenCreateElement},
    };
    for (const auto& [name, handler] : actions) {
        if (name == action) return handler;
    }
    return nullptr;
}

}  // namespace game
