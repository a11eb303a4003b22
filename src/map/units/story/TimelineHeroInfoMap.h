#pragma once

#include "ui/lists/animation/CustomSkinnedMeshRenderer.h"

namespace game {

struct TimelineHeroInfo {
    int heroId = 0;
    Weak<CustomSkinnedMeshRenderer> skinnedMeshRender;
};
BOOST_DESCRIBE_STRUCT(TimelineHeroInfo, (), (heroId, skinnedMeshRender))

// Tells scripts which figure of a story shows which hero.
class TimelineHeroInfoMap : public Component {
public:
    std::vector<TimelineHeroInfo> list;

    BOOST_DESCRIBE_CLASS(TimelineHeroInfoMap, (Component), (list), (), ())
};

}  // namespace game
