#include "puzzle/core/level/LevelContext.h"
#include "puzzle/flow/messages/ZPatternHelper.h"
#include "puzzle/flow/rules/BoardTerms.h"
#include "puzzle/flow/targeting/ZMapPickeUtil.h"

namespace game {
namespace {

constexpr int FIRST_RAY = 60;
constexpr int TRIGGER_INTERVAL = 3;

ZPatternHelper::Rays AimRays(ZCoordinate source, ZPatternHelper::Cells targets, int color) {
    ZPatternHelper::Rays rays{.targets = std::move(targets), .color = color};
    int delay = FIRST_RAY;
    for (ZCoordinate target : rays.targets) {
        const float ticks =
            ZCoordinate::GetDistance(source, target) / static_cast<float>(Timing().MAGIC_ERASE_RAY_SPEED);
        const int flight = std::min(Timing().MAGIC_ERASE_RAY_MAX_SEG, engine::Truncate<int>(ticks));
        rays.delays.push_back(delay);
        rays.flyTimes.push_back(flight);
        rays.rayFinishTime = std::max(rays.rayFinishTime, delay + flight + Timing().MAGIC_ERASE_FINISH_DELAY_SEG);
        delay += Timing().MAGIC_ERASE_RAY_INTERVAL;
    }
    return rays;
}

ZEraseMsg& AddRayMessage(ZPatternHelper::Rays& rays, std::string_view name, ZCoordinate cell, int delay) {
    return rays.messages.emplace_back(ZPatternHelper::CreateEraseMsg(name, {cell}, delay, 0));
}

}  // namespace

ZPatternHelper::Rays ZPatternHelper::EraseColorBase(ZEraseMap& map, ZEraseElement& source, ZEraseElement& target) {
    if (target.color() > 0) {
        return AimRays(source.coordinate(), ZMapPickeUtil::SameColor(map, target.color()), target.color());
    }
    auto [cells, color] = ZMapPickeUtil::MaxColor(map);
    return AimRays(source.coordinate(), std::move(cells), color);
}

ZPatternHelper::Rays ZPatternHelper::EraseColor(ZEraseMap& map, ZEraseElement& source, ZEraseElement& target,
                                                bool hasJam) {
    Rays rays = EraseColorBase(map, source, target);
    if (rays.targets.empty()) return rays;
    const uint32_t group = GetUniqueId();
    const bool carriesJam = hasJam || HasJamAt(map, source.coordinate());

    // All go together, after the last ray; jam comes with each ray.
    const auto reach = [&](ZCoordinate cell, int arrival) {
        ZEraseMsg& erase = AddRayMessage(rays, ZEraseDefine::MSG_SAME_COLOR_ERASE, cell, rays.rayFinishTime);
        erase.segCount = Timing().MAGIC_ERASE_MIN_BLOCK_SEG;
        erase.group_id = group;
        if (carriesJam) AddRayMessage(rays, ZEraseDefine::MSG_CREATE_JAM, cell, arrival);
    };
    reach(source.coordinate(), 0);
    for (size_t i = 0; i < rays.targets.size(); ++i) reach(rays.targets[i], rays.delays[i] + rays.flyTimes[i]);
    return rays;
}

ZPatternHelper::Rays ZPatternHelper::MagicTurnSpecial(std::string_view turnMessage, ZEraseMap& map,
                                                      ZEraseElement& source, ZEraseElement& target, bool hasJam) {
    Rays rays = EraseColorBase(map, source, target);
    if (rays.targets.empty()) return rays;
    const bool carriesJam = hasJam || HasJamAt(map, source.coordinate());
    if (carriesJam)
        AddRayMessage(rays, ZEraseDefine::MSG_CREATE_JAM, source.coordinate(), Timing().MAGIC_ERASE_RAY_DELAY);

    rays.triggerFinishTime = rays.rayFinishTime;
    for (size_t i = 0; i < rays.targets.size(); ++i) {
        const ZCoordinate cell = rays.targets[i];
        const int arrival = rays.delays[i] + rays.flyTimes[i];
        AddRayMessage(rays, turnMessage, cell, arrival);
        AddRayMessage(rays, ZEraseDefine::MSG_TRIGGER, cell, rays.triggerFinishTime).extraMsg =
            ZEraseDefine::SquareColor;
        if (carriesJam) AddRayMessage(rays, ZEraseDefine::MSG_CREATE_JAM, cell, arrival);
        rays.triggerFinishTime += TRIGGER_INTERVAL;
    }
    return rays;
}

ZPatternHelper::Rays ZPatternHelper::UniversalGen(ZEraseElement& generator, int limit, ZElementName item,
                                                  ZEraseMap& map) {
    // Only when the board runs short of fresh cells are earlier targets taken again.
    Cells& earlier = LevelContext::Instance().page().curTargets;
    Cells targets = ZMapPickeUtil::CurtainMaxColor(map, limit, item);
    if (const auto missing = limit - std::ssize(targets); missing > 0 && missing <= std::ssize(earlier)) {
        targets.insert(targets.end(), earlier.begin(), earlier.begin() + missing);
        earlier.clear();
    }
    earlier.insert(earlier.end(), targets.begin(), targets.end());

    Rays rays = AimRays(generator.coordinate(), std::move(targets), 0);
    for (ZCoordinate cell : rays.targets) {
        AddRayMessage(rays, ZEraseDefine::MSG_UNIVERSAL_FLY_TO_TARGET, cell, 0);
        AddRayMessage(rays, ZEraseDefine::MSG_UNIVERSAL_CREATE_ELEMENT, cell, Timing().Universal_Element_CREATE_Seg);
    }
    for (ZEraseMsg& message : rays.messages) {
        message.zEraseElement = &generator;
        message.genElementName = item;
    }
    rays.triggerFinishTime = rays.rayFinishTime;
    return rays;
}

}  // namespace game
