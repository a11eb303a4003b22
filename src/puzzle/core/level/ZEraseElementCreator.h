#pragma once

#include "puzzle/core/level/ZEraseMapData.h"

namespace game {

// Draws kinds of piece from ZEraseRandom.
class CreatorItem : public Object {
public:
    virtual ZElementName RollName() = 0;
    virtual bool hasJelly() const { return false; }
    virtual ZElementName RollJelly() { return ZElementName::NONE; }
    virtual void ClearElementWeight(std::span<const ZElementName>) {}
    virtual CreatorType creatorType() const { return CreatorType::Default; }

    BOOST_DESCRIBE_CLASS(CreatorItem, (), (RollName, hasJelly, RollJelly, ClearElementWeight, creatorType), (), ())
};

// By weight. It has jelly only when its last entry is one.
class CreatorNormal : public CreatorItem {
public:
    static constexpr int WEIGHT_SCALE_BASE = 10000;

    // The extra data, which may be null, replaces weights.
    CreatorNormal(const ZEraseMapData::CreatorData& data, const ZEraseMapExtraData* extra);

    ZElementName RollName() override;
    bool hasJelly() const override { return _hasJelly; }
    ZElementName RollJelly() override;
    void ClearElementWeight(std::span<const ZElementName> kinds) override;
    CreatorType creatorType() const override { return _creatorType; }
    const std::vector<ZElementName>& elements() const { return _elements; }

private:
    std::vector<ZElementName> _elements;
    std::vector<int> _weights;
    bool _hasJelly = false;
    std::array<int, 3> _jellyProbability{};
    CreatorType _creatorType;

    BOOST_DESCRIBE_CLASS(CreatorNormal, (CreatorItem), (WEIGHT_SCALE_BASE, elements), (), ())
};

// The pieces that are to be brought down, and how many have come.
class CreatorCollection : public CreatorItem {
public:
    explicit CreatorCollection(const ZEraseMapData::CollectionTarget& target);

    ZElementName RollName() override;
    bool needDrop() const { return isEnable && droped < total; }
    void AddDrops(int count);

    const int min;
    const int total;
    const bool isEnable;
    int droped = 0;

private:
    std::vector<ZElementName> _elements;

    BOOST_DESCRIBE_CLASS(CreatorCollection, (CreatorItem), (needDrop, AddDrops, min, total, isEnable, droped), (), ())
};

// Decides the kind of each new piece of a page. It places none.
class ZEraseElementCreator : public Object {
public:
    struct Drop {
        ZElementName name{};
        Ref<CreatorItem> creator;  // null for a piece that the level prescribes

        BOOST_DESCRIBE_CLASS(Drop, (), (name, creator), (), ())
    };

    // A LevelError for creators and cells that don't fit together. The extra data may be null.
    ZEraseElementCreator(const ZEraseMapData& page, const ZEraseMapExtraData* extra);

    bool IsGenPosition(ZCoordinate at) const { return _genPositions.ContainsKey(at); }
    bool IsFirstGenPosition(ZCoordinate at) const;  // none of its column lies higher
    bool IsCollectionGenPosition(ZCoordinate at) const;

    ZElementName InitElement(ZCoordinate at);  // for a RANDOM cell
    Drop DropElement(ZCoordinate at);
    ZElementName RollJelly(ZCoordinate at);
    ZElementName GiftBoxDrop();
    bool HasJelly() const;

    void ClearJamBagWeights();
    void CheckJamBag(ZElementName kind);  // counts it against the level's limit

    const std::vector<Ref<CreatorItem>>& creators() const { return _creators; }
    CreatorCollection& collectionCreator() const { return *_collectionCreator; }
    const ILDictionary<ZCoordinate, int>& genPositions() const { return _genPositions; }  // indices of creators

private:
    CreatorItem& CreatorAt(ZCoordinate at) const;
    ZElementName RollCountingJamBags(CreatorItem& creator);

    std::vector<Ref<CreatorItem>> _creators;
    Ref<CreatorNormal> _magicBoxCreator;
    Ref<CreatorCollection> _collectionCreator;
    ILDictionary<ZCoordinate, int> _genPositions;
    std::vector<ZCoordinate> _collectionGenPositions;
    std::vector<std::vector<ZElementName>> _prePlacedElements;  // by column, the next one last
    int _jamBagCountLimit;                                      // below 0: no limit

    BOOST_DESCRIBE_CLASS(ZEraseElementCreator, (),
                         (IsGenPosition, IsFirstGenPosition, IsCollectionGenPosition, InitElement, DropElement,
                          RollJelly, GiftBoxDrop, HasJelly, ClearJamBagWeights, CheckJamBag, creators,
                          collectionCreator, genPositions),
                         (), ())
};

}  // namespace game
