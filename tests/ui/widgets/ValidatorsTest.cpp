#include "config/Language.h"
#include "engine/core/types/TypeInfo.h"
#include "engine/text/Text.h"
#include "ui/widgets/ControlTest.h"
#include "ui/widgets/input/InputValidators.h"
#include "ui/widgets/input/ValidationUtil.h"

namespace game {
namespace {

using ValidatorsTest = ControlTest;

// Without a locale an error is its key.
constexpr const char *valid = "valid", *tooShort = "public567", *tooLong = "public568";

struct ValidatorCases {
    const char *className, *type, *tip;
    int least, most;
    std::vector<std::pair<std::string, const char*>> verdicts;
};

constexpr int unlimited = std::numeric_limits<int>::max();

// clang-format off
const ValidatorCases validatorCases[] = {
    {"PlayerNameInputValidator", "PlayerName", "public370", 5, 12,
     {{"abcd", tooShort}, {"张三丰", valid}, {"一二三四五六七", tooLong}, {"a😀", valid}, {"😀😀😀a", tooLong},
      {"1a_b!c", "public377"}, {"Ⅷabcd", "public377"}, {"Lord123", "public375"}, {"Lord123a", valid},
      {"Sir Kay", valid}, {"Sir_Kay", "public374"}, {"Sir\nKay", "public374"}, {"Sir.Kay", valid}}},
    {"CityNameInputValidator", "CityName", "public911", 4, 12,
     {{"长安", valid}, {"New Town", "public374"}, {"４city", "public377"}, {"Lord7", "public375"}}},
    {"AllianceNameInputValidator", "AllianceName", "alliance107", 5, 20, {{"Lions7", valid}, {"Red Fox", "public374"}}},
    {"AllianceAliasInputValidator", "AllianceAlias", "alliance105", 3, 4,
     {{"AB1", valid}, {"A_B", "public374"}, {"龙a", "public374"}, {"😀", "public374"}, {"ABCDE", tooLong}}},
    {"AllianceRankNameInputValidator", "AllianceRankName", "alliance185", 3, 10,
     {{"将军 1", valid}, {"将　军", valid}, {"Fürst", "alliance289"}, {"𠀀", "alliance289"}}},
    {"FavouriteNameInputValidator", "FavouriteName", "public108", 1, 30, {{"家", valid}, {"", tooShort}, {"a!", "alliance289"}}},
    {"MailSendTitleInputValidator", "MailSendTitle", "emailWrite013", 1, 20, {{"Hi, 你好 😀", valid}, {"[b]", "emailWrite014"}}},
    {"MailSendContentInputValidator", "MailSendContent", "emailWrite008", 1, 500,
     {{"<any>\n", valid}, {std::string(499, 'a') + "é", tooLong}}},
    {"MailContactNameInputValidator", "MailContactName", "emailWrite007", 1, 200, {{"a;b", valid}}},
    {"StringYESInputValidator", "StringYES", "tip", 3, 3, {{"yEs", valid}, {"yep", ""}}},
    {"EmailAddressInputValidator", "EmailAddress", "emailAddressTips01", 1, unlimited,
     {{"a.b+c_d@e-f.example", valid}, {"张三@例子.中国", valid}, {"a.b@example", "emailAddressTips02"},
      {"a..b@c.d", "emailAddressTips02"}, {"a@b@c.d", "emailAddressTips02"}, {"@c.d", "emailAddressTips02"},
      {"a@c+d.e", "emailAddressTips02"}, {"a@c.", "emailAddressTips02"}, {"a.b", "emailAddressTips02"}}},
    {"ConfirmPasswordValidator", "ConfirmPassword", "请确认密码，缺多语言", 8, 20, {{"anything", valid}}},
    {"OvuPasswordValidator", "OvuPassword", "inputPasswordTips01", 8, 20,
     {{"abcdefg1", valid}, {"abcdefghijklmnopqr12", valid}, {"abcdefgh", "inputPasswordTips02"},
      {"密码密码a1", "inputPasswordTips02"}, {"aaabcde1", "inputPasswordTips03"}, {"aAa11111", valid}, {"abcde<12", "inputPasswordTips04"}}},
    {"OvuFirstLastNameValidator", "OvuFirstLastName", "请输入，少多语言", 2, 100,
     {{"Li", valid}, {"李", "inputtips002"}, {"𠀀", valid}, {"a\nb", "inputtips002"}}},
    {"OvuCommunityNameValidator", "OvuCommunityName", "communityNameTips01", 3, 25,
     {{"a-_", valid}, {"名字!abc", valid}, {"abc名", "communityNameTips02"}}},
    {"OvuBirthdayInputValidator", "OvuBirthday", "birthdaySettingTips01", 1, unlimited,
     {{"1990-1-31", valid}, {"--", valid}, {"1-2-3-x", valid}, {"1990-01", "birthdaySettingTips02"},
      {"199o-1-1", "birthdaySettingTips02"}}},
    {"OvuCountryValidator", "OvuCountry", "countrySettingTips01", 1, unlimited, {{"NZ", valid}, {"", tooShort}}},
    {"DefaultInputValidator", "Default", "", 1, unlimited, {{"", valid}}},
};
// clang-format on

TEST_F(ValidatorsTest, EachJudgesByItsOwnRules) {
    for (const ValidatorCases& cases : validatorCases) {
        SCOPED_TRACE(cases.className);
        const auto validator = RefCast<IInputValidator>(engine::Types::Find(cases.className)->Make());
        EXPECT_EQ(validator->type(), cases.type);
        EXPECT_EQ(validator->defaultTip(), cases.tip);
        EXPECT_EQ(std::pair(validator->minChar(), validator->maxChar()), std::pair(cases.least, cases.most));
        EXPECT_THROW(validator->OnValidate("", 0, 'a'), std::logic_error);
        for (const auto& [text, verdict] : cases.verdicts) {
            std::string error = "stale";
            const bool accepted = validator->IsValid(text, error);
            EXPECT_EQ(accepted ? valid + error : error, verdict) << text;
        }
    }
}

TEST_F(ValidatorsTest, HeadsAreToldApart) {
    for (const char* address : {"http://a", "HTTPS://a"}) EXPECT_TRUE(ValidationUtil::IsUrl(address));
    for (const char* other : {"", "http", "file://a", " http://a", "head-http:"})
        EXPECT_FALSE(ValidationUtil::IsUrl(other));
    EXPECT_TRUE(ValidationUtil::IsWebHead("head-7.png"));
    EXPECT_FALSE(ValidationUtil::IsWebHead("my-head-7"));
}

}  // namespace
}  // namespace game
