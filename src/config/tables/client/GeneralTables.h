#pragma once

#include "config/records/MetaBase.h"

namespace game {

// What unlocks a function of the game.
struct Limit_QRVMeta : MetaBase<Limit_QRVMeta> {
    std::string functionName, dialog, icon;
    int showType, param1, openType, param2, jumpinfo, guideId, sn;
};
DESCRIBE_RECORD(Limit_QRVMeta, (functionName, dialog, icon, showType, param1, openType, param2, jumpinfo, guideId, sn),
                ())

// A notification that the player can switch off.
struct MessageNoticeSwitchMeta : MetaBase<MessageNoticeSwitchMeta> {
    std::string title, text, param1;
    int switchType, defaultState, isShow;

    // The ids by switchType.
    static const Grouped<int, std::string>& switchTypeDic() { return Indexes().idsByType; }

    struct Index {
        Grouped<int, std::string> idsByType;
    };
    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(MessageNoticeSwitchMeta, (title, text, param1, switchType, defaultState, isShow), (switchTypeDic))

// A category of the mailbox. Its id is the category's number.
struct EmailClassifyMeta : MetaBase<EmailClassifyMeta> {
    std::string emailType;

    std::optional<std::vector<std::string>> _emailTypeList;

    static const LastWins<int, int>& EmailTypeToClassifyTypeMap() { return Indexes().categoryByType; }

    struct Index {
        LastWins<int, int> categoryByType;
    };
    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(EmailClassifyMeta, (emailType), (_emailTypeList, EmailTypeToClassifyTypeMap))

// A language that the player can choose; `keyUse` is its code.
struct LanguageMeta : MetaBase<LanguageMeta> {
    std::string key, keyUse;

    std::string name;

    static std::span<const LanguageMeta* const> GetLanguageList() { return array(); }

    // The first with that code, or null.
    static const LanguageMeta* TryGetMeta(std::string_view code) { return Indexes().byCode[code]; }

    struct Index {
        ILDictionary<std::string, const LanguageMeta*> byCode;
    };
    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(LanguageMeta, (key, keyUse), (name, GetLanguageList, TryGetMeta))

// A named constant; `id` and `sn` both hold the name.
struct ConstantsMeta : MetaBase<ConstantsMeta> {
    std::string value;

    std::string sn;

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(ConstantsMeta, (value), (sn))

// A title beside a player's name in the chat.
struct ChatTitleMeta : MetaBase<ChatTitleMeta> {
    std::string title, color;
};
DESCRIBE_RECORD(ChatTitleMeta, (title, color), ())

// Where a button leads.
struct JumpInfoMeta : MetaBase<JumpInfoMeta> {
    std::string name, icon, des, parameter1, parameter2;
    int dropType;

    // A target that no table has. Like all rows it is never freed.
    static const JumpInfoMeta* Make(std::string name, std::string icon, std::string des, int dropType,
                                    std::string parameter1 = {}, std::string parameter2 = {});

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(JumpInfoMeta, (name, icon, des, parameter1, parameter2, dropType), (Make))

// The widths of the columns in the detail lists of some groups.
struct DetailedListMeta : MetaBase<DetailedListMeta> {
    static constexpr int MAX_WIDTH = 900;

    std::string width, groupId;

    static OptionalList<int> TryGetColumnWidthByGroupID(std::string_view group) {
        return Indexes().widths.Group(group);
    }

    struct Index {
        Grouped<std::string, int> widths;
    };
    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(DetailedListMeta, (width, groupId), (MAX_WIDTH, TryGetColumnWidthByGroupID))

}  // namespace game
