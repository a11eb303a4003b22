#include "ui/widgets/input/InputValidators.h"

#include "config/Language.h"
#include "engine/text/Text.h"
#include "foundation/text/NumberText.h"
#include "foundation/text/Split.h"
#include "ui/widgets/input/ValidationUtil.h"

#include <unicode/uchar.h>

namespace game {

struct TableInputValidator::Rule {
    // A text that makes the test give `refusedWhen` gets the error of that key, which may be empty.
    struct Check {
        bool (*test)(std::string_view) = nullptr;
        bool refusedWhen = false;
        std::string_view errorKey;
    };

    std::string_view type, tip;
    int least, most;
    std::array<Check, 3> checks{};  // in this order
    bool tipIsKey = true;
};

namespace {

using Rule = TableInputValidator::Rule;

bool BeginsWithNumber(std::string_view text) {
    size_t offset = 0;
    return !text.empty() && (U_GET_GC_MASK(engine::NextCodePoint(text, offset)) & U_GC_N_MASK) != 0;
}

bool IsYes(std::string_view text) {
    return engine::ToUpper(text) == "YES";
}

bool IsBirthday(std::string_view text) {
    int numbers = 0;
    for (const std::string_view part : Parts(text, '-')) {
        if (part.find_first_not_of("0123456789") != part.npos) return false;
        if (++numbers == 3) return true;
    }
    return false;
}

constexpr Rule::Check Refuses(bool (*test)(std::string_view), std::string_view errorKey) {
    return {test, true, errorKey};
}

constexpr Rule::Check Needs(bool (*test)(std::string_view), std::string_view errorKey) {
    return {test, false, errorKey};
}

const Rule& RuleOf(std::string_view type) {
    using Util = ValidationUtil;
    constexpr int any = std::numeric_limits<int>::max();
    constexpr auto noNumberFirst = Refuses(BeginsWithNumber, "public377");
    constexpr auto notOriginal = Refuses(Util::IsOriginalName, "public375");
    // clang-format off
    static constexpr Rule rules[] = {
        {"PlayerName", "public370", 5, 12,
         {noNumberFirst, notOriginal, Refuses(Util::HaveInvalidCharOmmitSpace, "public374")}},
        {"CityName", "public911", 4, 12, {noNumberFirst, notOriginal, Refuses(Util::HaveInvalidChar, "public374")}},
        {"AllianceName", "alliance107", 5, 20, {Needs(Util::OnlyHaveEnglishNum, "public374")}},
        {"AllianceAlias", "alliance105", 3, 4, {Needs(Util::OnlyHaveEnglishNum, "public374")}},
        {"AllianceRankName", "alliance185", 3, 10, {Needs(Util::OnlyHaveUnicodeNumSpace, "alliance289")}},
        {"FavouriteName", "public108", 1, 30, {Needs(Util::OnlyHaveUnicodeNumSpace, "alliance289")}},
        {"MailSendTitle", "emailWrite013", 1, 20, {Refuses(Util::HaveInvalidCharOmmitSpace, "emailWrite014")}},
        {"MailSendContent", "emailWrite008", 1, 500},
        {"MailContactName", "emailWrite007", 1, 200},
        {"StringYES", "tip", 3, 3, {Needs(IsYes, "")}, false},
        {"EmailAddress", "emailAddressTips01", 1, any, {Needs(Util::IsEmailAddress, "emailAddressTips02")}},
        {"ConfirmPassword", "请确认密码，缺多语言", 8, 20, {}, false},
        {"OvuPassword", "inputPasswordTips01", 8, 20},
        {"OvuFirstLastName", "请输入，少多语言", 2, 100, {Needs(Util::LeggalFirstAndLastName, "inputtips002")}},
        {"OvuCommunityName", "communityNameTips01", 3, 25, {Needs(Util::LeggalCommunityName, "communityNameTips02")}},
        {"OvuBirthday", "birthdaySettingTips01", 1, any, {Needs(IsBirthday, "birthdaySettingTips02")}},
        {"OvuCountry", "countrySettingTips01", 1, any},
    };
    // clang-format on
    const auto rule = std::ranges::find(rules, type, &Rule::type);
    if (rule == std::end(rules)) throw std::invalid_argument("there is no validator " + std::string(type));
    return *rule;
}

bool Refuse(std::string& error, std::string_view key) {
    error = key.empty() ? "" : Language::GetContent(key);
    return false;
}

}  // namespace

int IInputValidator::OnValidate(std::string_view, int, int) {
    throw std::logic_error("OnValidate is not implemented by the validator " + type());
}

bool DefaultInputValidator::IsValid(std::string_view, std::string& error) {
    error.clear();
    return true;
}

bool BaseInputValidator::IsValid(std::string_view text, std::string& error) {
    const int length = ValidationUtil::GetLanguageLength(text);
    std::string found;  // the caller's may be the text itself
    if (length < minChar()) found = Language::GetContent("public567", FormatNumber(minChar()));
    if (length > maxChar()) found = Language::GetContent("public568", FormatNumber(maxChar()));
    const bool valid = length >= minChar() && length <= maxChar() && CheckValidation(text, found);
    error = std::move(found);
    return valid;
}

TableInputValidator::TableInputValidator(std::string_view type) : _rule(RuleOf(type)) {}

std::string TableInputValidator::type() const {
    return std::string(_rule.type);
}

std::string TableInputValidator::defaultTip() const {
    return _rule.tipIsKey ? Language::GetContent(_rule.tip) : std::string(_rule.tip);
}

int TableInputValidator::minChar() const {
    return _rule.least;
}

int TableInputValidator::maxChar() const {
    return _rule.most;
}

bool TableInputValidator::CheckValidation(std::string_view text, std::string& error) {
    for (const Rule::Check& check : _rule.checks) {
        if (check.test && check.test(text) == check.refusedWhen) return Refuse(error, check.errorKey);
    }
    return true;
}

bool ConfirmPasswordValidator::CheckValidation(std::string_view text, std::string& error) {
    return !_compareInput || text == _compareInput->GetValue() || Refuse(error, "两次输入的密码不同，缺多语言");
}

bool OvuPasswordValidator::CheckValidation(std::string_view text, std::string& error) {
    return ValidationUtil::IsOvuPassword(text, errorNum) ||
           Refuse(error, "inputPasswordTips0" + FormatNumber(errorNum + 1));
}

}  // namespace game
