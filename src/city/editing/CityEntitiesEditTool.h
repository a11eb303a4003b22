#pragma once

#include "engine/scene/Component.h"
#include "foundation/Engine.h"

#include <set>

namespace game {

// With which a designer lays out a city by hand. It keeps the list and its file (docs/city.md); scripts hear its
// notifications, and make the buildings.
class CityEntitiesEditTool : public Component {
public:
    static constexpr std::string_view ENTER_CITY_EDITTING_MODE = "EnterCityEdittingMode";
    static constexpr std::string_view LEAVE_CITY_EDITTING_MODE = "LeaveCityEdittionMode";
    static constexpr std::string_view SEND_CREATE_BULDING_COMMAND = "SendCreateBuildingCommand";  // a ResContext

    // With the client id, as an int64.
    static constexpr std::string_view SEND_DELETE_BULDING_COMMAND = "SendDeleteBuildingCommand";
    static constexpr std::string_view ON_SELECT_BUILDING = "OnSelectBuilding";

    // What can be placed.
    struct Context {
        std::string assetPath;
        int size = 1, type = 0;

        BOOST_DESCRIBE_CLASS(Context, (), (assetPath, size, type), (), ())
    };

    // What was placed.
    struct ResContext {
        int id = 0;
        std::string assetPath, x, y, index, size;
        int unLockArea = 0, type = 0;

        bool operator==(const ResContext&) const = default;

        BOOST_DESCRIBE_CLASS(ResContext, (), (id, assetPath, x, y, index, size, unLockArea, type), (), ())
    };

    static inline Weak<CityEntitiesEditTool> instance;  // the first
    static inline bool inEdittingMode = false;

    void AddItem() { items.emplace_back(); }
    void RefreshAssets(const std::vector<std::string>& names);

    void StartEditting();
    void EndEditting();

    // Only while editing. An id of -1 asks for a new one.
    void CreateEntity(std::string size, std::string x, std::string y, std::string index, std::string asset, int idd,
                      int area, int type);
    int GenerateId();  // 0 when all 500 are taken
    void RefreshEntityData(int64_t clientId, int x, int y);
    void LocateBuilding(int clientId) const;

    // By its place in the list, telling the scripts; and by id, without.
    void RemoveResult(int clientId, int index);
    void RemoveResult(int64_t clientId);

    // Failures are logged. Without a file the list stays; a damaged line ends the load, and so does an empty one.
    // Outside the editing mode a load only deletes.
    void SaveEditting() const;
    void LoadEditting();

    int CityGridPosToIndex(int x, int y) const;
    int GetAreaID(int x, int y) const;

    std::vector<Context> items;
    std::vector<ResContext> results;
    int id = 0;

private:
    void OnCreated() override;
    void LoadLine(std::string_view line);

    std::set<int64_t> _ids;

    // clang-format off
    BOOST_DESCRIBE_CLASS(CityEntitiesEditTool, (Component),
                         (ENTER_CITY_EDITTING_MODE, LEAVE_CITY_EDITTING_MODE, SEND_CREATE_BULDING_COMMAND,
                          SEND_DELETE_BULDING_COMMAND, ON_SELECT_BUILDING, instance, inEdittingMode, AddItem,
                          RefreshAssets, StartEditting, EndEditting, CreateEntity, GenerateId, RefreshEntityData,
                          LocateBuilding, (void (int, int)) RemoveResult, (void (int64_t)) RemoveResult, SaveEditting,
                          LoadEditting, CityGridPosToIndex, GetAreaID, items, results, id),
                         (), ())
    // clang-format on
};

}  // namespace game
