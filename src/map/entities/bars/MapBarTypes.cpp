/*
 * Registers the classes of the map's bars with the engine's type registry, in one call.
 */
#include "engine/core/types/TypeOf.h"
#include "map/MapTypes.h"
#include "map/entities/bars/AllianceBars.h"
#include "map/entities/bars/FieldBars.h"
#include "map/entities/bars/LevelBadge.h"
#include "map/nodes/AllianceFlagInfo.h"

namespace game {

void AddMapBarTypes() {
    using engine::Types;
    // The shared bases. NodeBar and FieldBarFactory aren't among them: they carry no description,
    // and their subclasses name MapBar and BarFactory as bases instead.
    Types::Add<MapNodeUIBarContainer, BaseMapEntityUIComponent, BaseMapEntityUIComponent::IUIContextFactory, BarFactory,
               BarSkin, MapBar, AllianceBarSkin>();
    Types::Add<MapLevelInfoSkin, MapLevelInfoDataFactory, MapLevelInfoComponent>();
    // Four sets, each in the order skin, factory, component. A new field bar adds all three.
    Types::Add<MapCollectInfoSkin, MapCollectInfoDataFactory, MapCollectInfoComponent, MapNewResInfoBar,
               MapOccupyResInfoDataFactory, MapOccupyResInfoComponent, MapResBubbleBar, MapResAddBubbleDataFactory,
               MapResAddBubbleComponent, MapEventBubbleSkin, MapEventBubbleComponentFactory, MapEventBubbleComponent>();
    // The names run in three groups of five in the same order, so a missing one shows when the
    // groups are compared.
    Types::Add<MapAllianceBuildingBarSkin, MapAllianceBuildingBottomBarSkin, MapAllianceCastleBar,
               MapAllianceCastleBottomBar, MapAllianceCastlePvpPveBar, MapAllianceBuildingBarFactory,
               MapAllianceBuildingBottomBarDataFactory, MapAllianceCastleBarFactory,
               MapAllianceCastleBottomBarDataFactory, MapAllianceCastlePvpPveBarDataFactory,
               MapAllianceBuildingBarComponent, MapAllianceBuildingBottomBarComponent, MapAllianceCastleBarComponent,
               MapAllianceCastleBottomBarComponent, MapAllianceCastlePvpPveBarComponent>();
}

}  // namespace game
