#pragma once

#include "config/tables/hero/HeroTables.h"
#include "foundation/Engine.h"

namespace game {

struct EventtableMeta;

BOOST_DEFINE_ENUM_CLASS(BubbleType, Text, Icon, Skill)
BOOST_DEFINE_ENUM_CLASS(BubblePriority, Low, Middle, High, Highest)

// What a bubble knows of a land of the city, which is built on top of the map.
class IBubbleLand : public virtual Object {
public:
    virtual const EventtableMeta* GetEventTableMeta() const = 0;

    BOOST_DESCRIBE_CLASS(IBubbleLand, (), (), (), ())
};

// What one bubble shows. How long it stays is its maker's affair.
class BubbleVo : public Object {
public:
    static Ref<BubbleVo> Make(std::string text, float displayTime, BubblePriority priority);
    static Ref<BubbleVo> Make(HeroBubbleType heroBubbleType, float displayTime, BubblePriority priority);
    static Ref<BubbleVo> Make(BubbleType type, BubblePriority priority, float displayTime, Value skillVo);

    BubbleType type = BubbleType::Text;
    bool highlight = false;
    std::string text;

    // Of an icon: which one, and the land that a click on its progress opens.
    HeroBubbleType heroBubbleType = HeroBubbleType::None;
    Weak<IBubbleLand> targetLand;

    // Of a skill: what a click passes on.
    std::string heroId;
    Value skillVo;

    // Its maker's own.
    BubblePriority priority = BubblePriority::Low;
    float displayTime = 0, progress = 0;
    double startTime = 0;

    // clang-format off
    BOOST_DESCRIBE_CLASS(BubbleVo, (),
                         ((Ref<BubbleVo> (std::string, float, BubblePriority)) Make,
                          (Ref<BubbleVo> (HeroBubbleType, float, BubblePriority)) Make,
                          (Ref<BubbleVo> (BubbleType, BubblePriority, float, Value)) Make,
                          type, highlight, text, heroBubbleType, targetLand, heroId, skillVo, priority, displayTime,
                          startTime, progress),
                         (), ())
    // clang-format on
};

}  // namespace game
