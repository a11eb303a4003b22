#pragma once

#include "puzzle/core/elements/ZDropInfo.h"
#include "puzzle/core/elements/ZEraseDefine.h"
#include "puzzle/core/tables/BoardTables.h"

namespace game {

class ZEraseCell;
class ZEraseMapBase;

// What a piece asks of its view.
class IElementView : public virtual Object {
public:
    virtual void SetAlpha(float alpha) = 0;
    virtual void ShortenLoggers(int plaidNumber) = 0;
    virtual void PlayScaleAnimation() = 0;
};

class ZEraseElement;

// For scripts, whose containers compare objects by identity: two pieces are one when their id is.
struct ElementEquality : Object {
    bool Equals(const ZEraseElement* a, const ZEraseElement* b) const;
    int GetHashCode(const ZEraseElement& piece) const;

    BOOST_DESCRIBE_CLASS(ElementEquality, (), (Equals, GetHashCode), (), ())
};

// One piece. Cells, messages and animations share it, also after it has left the board.
class ZEraseElement : public Object {
public:
    // Numbers that the rules, the falling code and the choice of targets keep on a piece. LEVEL and SQUARE start at the
    // row's level, the others at 0. SQUARE: how many more planes may aim at it.
    enum class CommonIntKey {
        OPERATED,
        PARTTEN_CHECK_TURN,
        MATCHING,
        FALLING,
        GENERATED_THIS_TURN,
        FALL_ENDED,
        LEVEL,
        FALLING_SPEED,
        FALLING_LEN,
        COLOR,
        SQUARE,
    };
    BOOST_DESCRIBE_NESTED_ENUM(CommonIntKey, OPERATED, PARTTEN_CHECK_TURN, MATCHING, FALLING, GENERATED_THIS_TURN,
                               FALL_ENDED, LEVEL, FALLING_SPEED, FALLING_LEN, COLOR, SQUARE)
    static constexpr int MSG_BUFFER_COUNT = 10;
    static inline const Ref<ElementEquality> EqualityComparer = engine::MakeRef<ElementEquality>();

    // For ZEraseElementFactory. A kind without a usable row in m3_element is a ZTableException.
    ZEraseElement(ZElementName name, std::string param, ZCellShape shape);
    ~ZEraseElement() override;

    int id() const { return _id; }  // in the order of making
    ZElementName name() const { return _elementName; }
    ZCellShape shape() const { return _shape; }
    bool IsFestivalCurrency() const;

    // Takes another kind and its row, and forgets the view. All else stays.
    void ReplaceElement(ZElementName name);

    const M3ElementRow& cfg() const { return *_data; }
    ZElementGroup group() const { return _data->Group; }
    ZElementLayer layer() const { return _data->Layer; }
    int level() const { return _data->Level; }
    int color() const { return _data->EraseColor; }
    int erasePriority() const { return _data->ErasePriority; }
    int exploreBlock() const { return _data->ExploreBlock; }
    const std::string& resource() const { return _data->Resource; }
    const std::string& prefab() const { return _data->Prefab; }
    const std::string& groundLayer() const { return _data->GroundLayer; }
    bool canDrop() const { return _data->CanDrop == 1; }
    bool canMatch() const { return _data->CanMatch == 1; }
    bool canSwap() const { return _data->CanSwap == 1; }
    bool canErase() const { return _data->CanErase == 1; }
    bool canShuffle() const { return _data->CanShuffle == 1; }
    bool canSelected() const { return _data->CanSelect == 1; }
    bool forzen() const { return _data->Frozen == 1; }
    bool hide_object() const { return _data->HideObject == 1; }
    bool pass_same_level_msg() const { return _data->PassSameLevelMsg == 1; }
    bool pass_neighbor_msg() const { return _data->PassNeighborMsg == 1; }
    bool SpreadBlock() const { return _data->SpreadBlock == 1; }
    std::string_view GetGroupString() const { return ZEraseDefine::GetGroupString(group()); }

    virtual int width() const { return _data->Width; }
    virtual int height() const { return _data->Height; }
    virtual void set_width(int) {}
    virtual void set_height(int) {}

    // Fixes the anchor and the covered cells, column by column from there. It tells no cell.
    virtual void SetCoordinate(ZCoordinate anchor);
    ZCoordinate coordinate() const { return _coordinate; }
    const std::vector<ZCoordinate>& GetCoordinates() const { return _coordinates; }
    void ResetCoordinate();  // gives up the last of them

    // The cell that took it last; null once any has let it go.
    ZEraseCell* currentCell() const { return _currentCell; }
    void SetCurrentCell(ZEraseCell* cell);

    int GetCommonValue(CommonIntKey key) const { return _commonInValues.at(size_t(key)); }
    void SetCommonValue(CommonIntKey key, int value) { _commonInValues.at(size_t(key)) = value; }

    // By its group's row of m3_msg.
    ZEraseMsgHandleType HandleType(std::string_view msg) const;
    // False for a message group among the last ten that it was asked about. Group 0 is always taken.
    bool HandleMsg(uint32_t groupId);
    void TakeOverHandled(const ZEraseElement& before) { _msgGroupIdBuffer = before._msgGroupIdBuffer; }

    // What a plane hits that aims at this piece; null for nothing.
    virtual ZEraseElement* GetSquareEraseCoordinate(const ZEraseMapBase& map);

    // Dims its view a little while it isn't shown by the guide.
    void SetMask(bool shown);

    std::string param;  // from the level file
    bool isActive = true;
    ZDropInfo dropInfo;
    Weak<IElementView> view;

protected:
    void CheckSize() const;  // against the largest board

    ZCoordinate _coordinate;
    std::vector<ZCoordinate> _coordinates;

private:
    Ref<M3ElementRow> _data;
    int _id;
    ZElementName _elementName;
    ZCellShape _shape;
    Weak<ZEraseCell> _currentCell;
    std::array<int, size_t(CommonIntKey::SQUARE) + 1> _commonInValues{};
    std::array<uint32_t, MSG_BUFFER_COUNT> _msgGroupIdBuffer{};

    BOOST_DESCRIBE_CLASS(ZEraseElement, (),
                         (MSG_BUFFER_COUNT, EqualityComparer, id, name, shape, IsFestivalCurrency, ReplaceElement, cfg,
                          group, layer, level, color, erasePriority, exploreBlock, resource, prefab, groundLayer,
                          canDrop, canMatch, canSwap, canErase, canShuffle, canSelected, forzen, hide_object,
                          pass_same_level_msg, pass_neighbor_msg, SpreadBlock, GetGroupString, width, height, set_width,
                          set_height, SetCoordinate, coordinate, GetCoordinates, ResetCoordinate, currentCell,
                          SetCurrentCell, GetCommonValue, SetCommonValue, HandleMsg, GetSquareEraseCoordinate, SetMask,
                          param, isActive, dropInfo, view),
                         (), ())
};

class ZEraseElementFactory {
public:
    // A piece of the class that its kind needs, not yet placed. A parameter that the class can't read is a FormatError.
    static Ref<ZEraseElement> Create(ZElementName name, std::string param = {}, ZCellShape shape = ZCellShape::CENTER);

    BOOST_DESCRIBE_CLASS(ZEraseElementFactory, (), (Create), (), ())
};

}  // namespace game
