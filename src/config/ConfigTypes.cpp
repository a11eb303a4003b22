#include "config/ConfigTypes.h"

#include "config/ClientConfig.h"
#include "config/ComponentConfigAsset.h"
#include "config/ConfigUtil.h"
#include "config/Language.h"
#include "config/LanguageLabels.h"
#include "config/MetaManager.h"
#include "config/PlatformManager.h"
#include "config/URLList.h"
#include "config/constants/GameConstants.h"
#include "config/constants/PreferenceKeys.h"
#include "config/constants/ZOTAConfig.h"
#include "config/device/CountryManager.h"
#include "config/device/DataCountUtils.h"
#include "config/files/ConfigFormatterV2.h"
#include "config/records/IMeta.h"
#include "config/time/TimeUtil.h"
#include "config/time/TimeUtils.h"
#include "engine/core/types/TypeOf.h"
#include "engine/scene/SceneObject.h"
#include "foundation/components/UIStringBuilderNoWrapLabel.h"
#include "foundation/log/Storage.h"

namespace game {

void AddConfigTypes() {
    using engine::Types;
    Types::Add<ClientConfig::PolicyState, ClientConfig, PlatformType, PlatformManager, URLList, ComponentConfigAsset>();
    Types::Add<ConfigUtil, Language, LanguageString, LanguageText, LanguageMeshText, LanguageMeshTextLineSpacing>();
    Types::Add<PlayerPrefsKey, PlayerPrefIdConst, ZOTAConfig, CommonConst, DropDownListEventNames, HotIconType,
               AreaExploreConditionConst, MonthCardConst, BuildingTypeConst, WeatherType, LocalWorkTypeConst>();
    Types::Add<CountryManager, DataCountUtils, DataCountUtils::DataCountContext, AdvertisementUtils>();
    Types::Add<TimeUtil::TimeStyle, TimeUtil, TimeUtils>();
    Types::Add<MetaManager, ConfigFormatter, ConfigFormatterV2, MetaRawContextV2, IMeta, IMetaItemSet,
               IMetaKeyValueCollection>();
    TableRegistry::Game();  // lists the record classes as it binds them
}

}  // namespace game
