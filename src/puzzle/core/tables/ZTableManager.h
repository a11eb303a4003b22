#pragma once

#include "collections/Singleton.h"
#include "engine/scene/Component.h"
#include "puzzle/core/tables/BoardTables.h"
#include "puzzle/core/tables/ScreenTables.h"
#include "puzzle/core/tables/ZTableAudio.h"
#include "puzzle/core/tables/ZTableGameConfig.h"

namespace engine {
class Bundle;
}

namespace game {

// The puzzle's own tables. A table whose file isn't found keeps its rows; a ZTableException leaves the tables after
// that one unloaded. The praise table is never loaded. Main thread only.
class ZTableManager : public Object, public Singleton<ZTableManager> {
public:
    using Keys = std::optional<std::vector<std::string>>;  // none: all

    // Each from the packaged text "<filepath>/<key>_0", or from the bundle's text "<key>".
    void LoadTables(std::string_view filepath);
    void LoadTables(engine::Bundle& bundle);

    // From "<filepath>/<group>/<key>_<group>", else from the file of group 0.
    void ReloadTables(std::string_view filepath, int groupId, const Keys& filterList);
    // The same, one table a frame. It waits for another such routine to end.
    engine::Routine ReloadTablesCo(std::string filepath, int groupId, std::function<void()> callback, Keys filterList);
    engine::RoutineHandle ReloadTablesCo(Component& host, std::string filepath, int groupId,
                                         std::function<void()> callback, Keys filterList) {
        return host.StartRoutine(ReloadTablesCo(filepath, groupId, callback, filterList));
    }
    // From "<key>_<language>_<group>".
    void ReloadPartialTable(std::string_view filepath, int groupId, std::string_view tableKey);

    void LoadOneTable(std::string_view name, std::string_view content);

    ZTableM3Element& GetM3Element() const { return *_tableM3Element; }
    ZTableM3Swap& GetM3Swap() const { return *_tableM3Swap; }
    ZTableM3Msg& GetM3Msg() const { return *_tableM3Msg; }
    ZTableBooster& GetBooster() const { return *_tableBooster; }
    ZTableAudio& GetAudio() const { return *_tableAudio; }
    ZTableM3Goal& GetM3Goal() const { return *_tableM3Goal; }
    ZTableGameConfig& GetGameConfig() const { return *_tableGameConfig; }
    ZTableM3Praise& GetM3Praise() const { return *_tableM3Praise; }
    ZTable_WindAnim& GetM3WindAnimConfig() const { return *_tableM3WindAnim; }

    // Null without such a row. Take a Ref to keep one across a reload.
    M3ElementRow* GetM3ElementByID(ZElementName id) const { return _tableM3Element->GetEntryByID(id); }
    M3SwapRow* GetM3SwapByID(std::string_view id) const { return _tableM3Swap->GetEntryByID(id); }
    M3MsgRow* GetM3MsgByID(std::string_view id) const { return _tableM3Msg->GetEntryByID(id); }
    BoosterRow* GetBoosterByID(std::string_view id) const { return _tableBooster->GetEntryByID(id); }
    AudioRow* GetAudioByID(int id) const { return _tableAudio->GetEntryByID(id); }
    M3GoalRow* GetM3GoalByID(ZLvTarget id) const { return _tableM3Goal->GetEntryByID(id); }
    GameConfigRow* GetGameConfigByID(int id) const { return _tableGameConfig->GetEntryByID(id); }
    M3PraiseRow* GetM3PraiseByID(int id) const { return _tableM3Praise->GetEntryByID(id); }
    WindAnimRow* GetM3WindAnimByID(std::string_view id) const { return _tableM3WindAnim->GetEntryByID(id); }

    // Row 1 of game_config; a ZTableException without it.
    const GameConfigRow& Config() const;

    // Cells by the names of groups and messages. Where the table says nothing, a swap's action is "Default" and a
    // message's is empty.
    std::string_view SwapAction(std::string_view firstGroup, std::string_view secondGroup) const;
    std::string_view MsgAction(std::string_view row, std::string_view msg) const;

private:
    struct Registered {
        std::string_view key;
        ZTableInterface* table;
    };
    std::array<Registered, 8> Tables() const;  // in the order of loading

    Ref<ZTableM3Element> _tableM3Element = MakeRef<ZTableM3Element>();
    Ref<ZTableM3Swap> _tableM3Swap = MakeRef<ZTableM3Swap>();
    Ref<ZTableM3Msg> _tableM3Msg = MakeRef<ZTableM3Msg>();
    Ref<ZTableBooster> _tableBooster = MakeRef<ZTableBooster>();
    Ref<ZTableAudio> _tableAudio = MakeRef<ZTableAudio>();
    Ref<ZTableM3Goal> _tableM3Goal = MakeRef<ZTableM3Goal>();
    Ref<ZTableGameConfig> _tableGameConfig = MakeRef<ZTableGameConfig>();
    Ref<ZTableM3Praise> _tableM3Praise = MakeRef<ZTableM3Praise>();
    Ref<ZTable_WindAnim> _tableM3WindAnim = MakeRef<ZTable_WindAnim>();
    bool _isReloadingAsync = false;

    BOOST_DESCRIBE_CLASS(
        ZTableManager, (Singleton<ZTableManager>),
        ((void(std::string_view))LoadTables, (void(engine::Bundle&))LoadTables, ReloadTables,
         (engine::RoutineHandle(Component&, std::string, int, std::function<void()>, Keys))ReloadTablesCo,
         ReloadPartialTable, LoadOneTable, GetM3Element, GetM3Swap, GetM3Msg, GetBooster, GetAudio, GetM3Goal,
         GetGameConfig, GetM3Praise, GetM3WindAnimConfig, GetM3ElementByID, GetM3SwapByID, GetM3MsgByID, GetBoosterByID,
         GetAudioByID, GetM3GoalByID, GetGameConfigByID, GetM3PraiseByID, GetM3WindAnimByID),
        (), ())
};

}  // namespace game
