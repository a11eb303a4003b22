#pragma once

#include "collections/ILDictionary.h"
#include "collections/Singleton.h"
#include "map/nodes/AllianceFlagInfo.h"

namespace game {

// What the map shows of an alliance. All its nodes read the one record.
class AllianceSimpleInfoVO : public Object {
public:
    static Ref<AllianceSimpleInfoVO> Allocate() { return MakeRef<AllianceSimpleInfoVO>(); }

    // Raises the event, also when nothing has changed.
    void UpdateFrom(std::string id, std::string name, std::string aliasName, std::string country);

    Ref<AllianceFlagInfo> flagInfo;
    std::string id, name, aliasName;
    std::string country;  // the sprite of its flag
    Event<> OnSimpleInfoChange;

    BOOST_DESCRIBE_CLASS(AllianceSimpleInfoVO, (),
                         (Allocate, UpdateFrom, flagInfo, id, name, aliasName, country, OnSimpleInfoChange), (), ())
};

// The records by the alliance's id, as scripts have registered them. Main thread only.
class AllianceSimpleInfoVOContent : public Object, public Singleton<AllianceSimpleInfoVOContent> {
public:
    static AllianceSimpleInfoVOContent& instance() { return Instance(); }

    void Add(std::string id, AllianceSimpleInfoVO& vo);  // or replaces; the old record keeps its listeners
    void Remove(std::string_view id) { _simpleInfoMap.Remove(id); }

    // Null for an unknown id.
    AllianceSimpleInfoVO* Get(std::string_view id) const { return _simpleInfoMap[id].Get(); }
    AllianceFlagInfo* GetAllianceFlagInfo(std::string_view id) const;

    Event<const std::string&> onAdded;  // for those who listen to the record of an id

private:
    friend Singleton;

    AllianceSimpleInfoVOContent() = default;

    ILDictionary<std::string, Ref<AllianceSimpleInfoVO>> _simpleInfoMap;

    BOOST_DESCRIBE_CLASS(AllianceSimpleInfoVOContent, (), (instance, Add, Remove, Get, GetAllianceFlagInfo), (), ())
};

}  // namespace game
