#pragma once

#include "config/records/MetaBase.h"

namespace game {

// A possible reward of a drop group.
struct DropItemInfo {
    int dropItemType = 0;
    std::string dropItemSN;
    int dropItemCountLowerLimit = 0, dropItemCountUpperLimit = 0, dropItemWeight = 0;
    std::string designateShowCount;  // "5" or "5-10"
};
BOOST_DESCRIBE_STRUCT(DropItemInfo, (),
                      (dropItemType, dropItemSN, dropItemCountLowerLimit, dropItemCountUpperLimit, dropItemWeight,
                       designateShowCount))

// The rewards, and the other groups, that a drop is drawn from. Scripts do the drawing.
struct Dropgroup_QRVMeta : MetaBase<Dropgroup_QRVMeta> {
    int droptype, norepeat, number, sn;

    std::vector<DropItemInfo> listDropItemInfos;
    std::vector<std::string> listGroupSNs;
    bool isDropGroup;                                         // it names other groups
    std::optional<std::vector<std::vector<int>>> dropConfig;  // stays none: its column fills the three above

    void UpdatePropertyFrom(const MetaRow& row) override;

private:
    void AddEntry(std::string_view text);
};
DESCRIBE_RECORD(Dropgroup_QRVMeta, (droptype, norepeat, number, sn),
                (listDropItemInfos, listGroupSNs, isDropGroup, dropConfig))

// An older form of the drop group: items with a least and a greatest count each. No table feeds it so far.
struct DropGroupMeta : MetaBase<DropGroupMeta> {
    const std::vector<std::string>& itemIds() const { return _itemIds; }

    // The counts are parsed on first use, or by InitItem; a bad one throws then. The first generation does it at once.
    const std::vector<int>& itemCounts() const { return Counts().least; }
    const std::vector<int>& itemMaxCounts() const { return Counts().greatest; }
    void InitItem() const { Counts(); }

    void UpdatePropertyFrom(const MetaRow& row) override;

private:
    struct CountRanges {
        std::vector<int> least, greatest;
    };

    const CountRanges& Counts() const;
    void ReadNumberedColumns(const MetaRow& row, int lastGap);

    std::vector<std::string> _itemIds, _countTexts;
    Lazy<CountRanges> _counts;
};
DESCRIBE_RECORD(DropGroupMeta, (), (itemIds, itemCounts, itemMaxCounts, InitItem))

}  // namespace game
