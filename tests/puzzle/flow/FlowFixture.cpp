#include "FlowFixture.h"

#include "puzzle/core/level/LevelContext.h"
#include "puzzle/flow/messages/ZPatternHelper.h"
#include "puzzle/view/anim/ZPredefinedAnim.h"

namespace game {

void FlowFixture::Begin(std::string_view sketch, bool hasBonusMode, ZGameMode mode) {
    LevelContext::Instance().Reset();
    const Ref<ZEraseMapData> page = Page(sketch);
    if (page->targets.empty()) page->targets.push_back({"DIKUAI_CPU", 1});
    map = ZEraseMap::Make(*page, nullptr, true);
    runtime = MakeRef<ZEraseRuntimeData>(1, std::vector{page}, std::vector<std::string>(),
                                         ZEraseRuntimeData::BoosterCounts(), nullptr, mode);
    listener = MakeRef<Listener>();
    flow = MakeRef<ZEraseFlow>(*runtime, *MakeRef<ZPredefinedAnim>(), nullptr, listener.Get());
    flow->Start(*map, hasBonusMode);
}

void FlowFixture::BeginStill(std::string_view sketch) {
    Begin(sketch);
    flow->DisableDrop();
}

void FlowFixture::Tick(int ticks) {
    for (int i = 0; i < ticks; ++i) flow->timeline().Tick();
}

int FlowFixture::Settle() {
    const auto isOver = [&] {
        const bool rests = flow->isWaitingForInput() && flow->timeline().AllSegmentCount() == 1;
        return rests || flow->isBonusModeWaiting() || !flow->timeline().IsStarted();
    };
    int ticks = 0;
    for (; !isOver() && ticks < 20000; ++ticks) Tick();
    EXPECT_TRUE(isOver()) << "The chain never ends";
    for (const ZEraseCell* cell : map->Cells()) {
        EXPECT_FALSE(cell->IsBlocked() || cell->IsRocketTarget()) << cell->coordinate().ToString();
    }
    return ticks;
}

void FlowFixture::Resume() {
    if (!flow->timeline().IsStarted()) flow->Start(*map, false);
}

void FlowFixture::Swap(ZCoordinate from, ZCoordinate to) {
    Resume();
    ASSERT_TRUE(flow->Swap(from, to));
    Settle();
}

void FlowFixture::Tap(ZCoordinate cell) {
    Resume();
    ASSERT_TRUE(flow->DoubleTap(cell));
    Settle();
}

void FlowFixture::Hit(ZCoordinate cell, std::string_view message, int color) {
    Resume();
    flow->InsertMsgsToTimeline(
        {{.msg = std::string(message), .elements = {cell}, .group_id = ZPatternHelper::GetUniqueId(), .color = color}});
    Settle();
}

std::string FlowFixture::Layer(ZElementLayer layer) const {
    std::string picture;
    for (int y = map->height() - 1; y >= 0; --y) {
        for (int x = 0; x < map->width(); ++x) {
            const ZEraseElement* piece = map->GetElement({x, y}, layer);
            picture += !piece ? '.' : piece->name() == ZElementName::JAM ? 'J' : char('0' + piece->level());
        }
        if (y > 0) picture += '/';
    }
    return picture;
}

std::string FlowFixture::Top(ZCoordinate cell) const {
    const ZEraseElement* top = map->GetTopElement(cell);
    return std::string(top ? engine::EnumName(top->name()) : "");
}

}  // namespace game
