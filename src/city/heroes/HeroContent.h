#pragma once

#include "city/heroes/HeroElement.h"
#include "map/framework/core/MapContents.h"

#include <deque>

namespace game {

// The heroes of the player's city, by id. Scripts make and command them here; a command for an unknown id does nothing.
// docs/heroes.md has the whole way. Main thread only.
class HeroContent : public IMapContent, public Singleton<HeroContent> {
public:
    using Cell = std::optional<MapCell>;
    using Callback = HeroControlledContext::Callback;

    static HeroContent& instance() { return Instance(); }

    void Initialize();  // before the first hero

    // The hero that has the id already stays as he is.
    Ref<HeroElement> Create(const std::string& id, bool fixedPos, bool isPlayStationedAndWorking);
    Ref<HeroElement> Create(const std::string& id, const std::string& bornPos, bool isPlayStationedAndWorking);
    void Recycle(std::string_view id);

    // These aren't registered: the caller keeps them, and gives them back.
    Ref<HeroElement> CreateWorkerHero(const std::string& metaId, bool fixedPos, int64_t buildingId,
                                      bool isPlayStationedAndWorking);
    Ref<HeroElement> CreateFakeHero(const std::string& metaId, bool isPlayStationedAndWorking);
    void RecyleWokerHero(HeroElement* element);  // one that is back already is ignored

    void Clear() override;  // the registered ones, whose elements aren't used again
    void UpdateViewport(engine::RectInt, float, int) override {}

    HeroElement* GetHeroById(std::string_view id) const { return _byId[id].Get(); }
    std::vector<Ref<HeroElement>> GetAllHeroes() const { return _heroes; }  // in the order of their making
    HeroElement* GetRandomIdleHero() const;

    // Of those that are idle and have an entity the nearest, or without a cell the first; else the empty text.
    std::string GetLeisureHeroId(Cell cell) const;

    void ShowAllHeroes(bool show);
    void ShowHeroBubble(std::string_view heroId, std::string text, int time);
    void PlayHeroAudio(std::string_view heroId, Vector3 position);

    void EnforceMove(std::string_view heroId, Vector3 position, const Callback& callback);
    void EnforceMove(std::string_view heroId, MapCell cell, const Callback& callback, std::string_view text = {},
                     float time = 0);
    void EnforcePlayAnim(std::string_view heroId, NpcAnimateType animation, float time, const Callback& callback);
    void EnforceCancel(std::string_view heroId);

    void TransportOil(std::string_view heroId);
    void SendHeroClearLand(std::string_view heroId, MapLandVO* land);  // logs an unknown id
    void RefreshOnBuildingMove(int64_t buildingId);

    // Nobody is sent to a blocked cell.
    void AssignedHeroGoToTile(Cell cell) { AssignedHeroGoToTile(GetLeisureHeroId(cell), cell); }
    void AssignedHeroGoToTile(std::string_view heroId, Cell cell);

    std::vector<Ref<HeroElement>> heroList;  // the registered ones, for scripts, which may change it

private:
    friend Singleton;

    HeroContent() = default;

    Blackboard& Shared() const;
    Ref<HeroElement> Take();
    Ref<HeroElement> Register(const std::string& id, const auto& birth, bool isPlayStationedAndWorking);

    Ref<Blackboard> _allHeroBlackboard;
    std::vector<Ref<HeroElement>> _heroes;
    ILDictionary<std::string, Ref<HeroElement>> _byId;
    std::deque<Ref<HeroElement>> _caches;

    // clang-format off
    BOOST_DESCRIBE_CLASS(HeroContent, (IMapContent),
                         (instance, Initialize, (Ref<HeroElement> (const std::string&, bool, bool)) Create,
                          (Ref<HeroElement> (const std::string&, const std::string&, bool)) Create, Recycle,
                          CreateWorkerHero, CreateFakeHero, RecyleWokerHero, GetHeroById, GetAllHeroes,
                          GetRandomIdleHero, GetLeisureHeroId, ShowAllHeroes, ShowHeroBubble, PlayHeroAudio,
                          (void (std::string_view, Vector3, const Callback&)) EnforceMove,
                          (void (std::string_view, MapCell, const Callback&, std::string_view, float)) EnforceMove,
                          EnforcePlayAnim, EnforceCancel, TransportOil, SendHeroClearLand, RefreshOnBuildingMove,
                          (void (Cell)) AssignedHeroGoToTile, (void (std::string_view, Cell)) AssignedHeroGoToTile,
                          heroList),
                         (), ())
    // clang-format on
};

}  // namespace game
