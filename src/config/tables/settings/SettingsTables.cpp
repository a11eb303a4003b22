#include "collections/ResetAtEnd.h"
#include "config/ClientConfig.h"
#include "config/records/BindTables.h"
#include "config/tables/settings/AllianceSetting.h"
#include "config/tables/settings/SettingReader.h"
#include "config/tables/settings/Settings.h"
#include "engine/core/io/ByteReader.h"

namespace game {

// Collects the rows of a table of settings, and fills its fields from them.
template <class Values>
class SettingsBinding final : public TableBinding {
public:
    void Init() override {
        _draft = &SettingsBase<Values>::_loads.Begin(std::make_shared<Values>(_lastLoaded));
        static_cast<RawSettings&>(*_draft) = {};
    }

    void AddRow(const MetaRow& row) override {
        std::string name = row.ReadString("name");
        std::string value = row.ReadString("value");
        if (name.empty() || value.empty()) return;
        if (_draft->properties.ContainsKey(name)) {
            return ClientConfig::addMetaError("Setting has repeate key:" + name + " !找策划,id重复了");
        }
        _draft->properties.Add(std::move(name), std::move(value));
    }

    void Post() override {
        SettingReader keys(*_draft);
        try {
            _draft->Fill(keys);
        } catch (const std::exception& failure) {
            throw engine::DataError(fmt::format("setting {}: {}", keys.LastKey(), failure.what()));
        }
    }

    void Publish() noexcept override {
        _lastLoaded = *_draft;
        SettingsBase<Values>::_loads.Publish();
    }

private:
    Values* _draft = nullptr;

    // Fields that a load doesn't reach keep these values. The published ones can't be copied: scripts may be writing.
    Values _lastLoaded{};

    // The next run may find the same file, which isn't loaded again.
    const ResetAtEnd _reset{[this] { SettingsBase<Values>::Current() = _lastLoaded; }};
};

void BindSettingsTables(TableRegistry& tables) {
    // The post steps of other tables read settings.
    constexpr auto first = TableRegistry::PostOrder::First;
    tables.Add("Settings", std::make_shared<SettingsBinding<SettingValues>>(), first);
    tables.Add("AllianceSetting", std::make_shared<SettingsBinding<AllianceSettingValues>>(), first);

    tables.Add<Settings, AllianceSetting, UnlockFunctionStruct, GameCurrencyEnum>();
    tables.Add<VisibleConditionType, IVisibleCondition, SimpleVisibleCondition, SinlgeIntParamVisibleCondition,
               DoubleIntParamVisibleCondition, StringIntParamVisibleCondition>();
}

}  // namespace game
