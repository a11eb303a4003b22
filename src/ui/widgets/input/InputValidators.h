#pragma once

#include "engine/widgets/controls/InputField.h"
#include "foundation/Engine.h"

namespace game {

// Says whether a whole text will do for one purpose. Lengths are those of ValidationUtil::GetLanguageLength.
class IInputValidator : public virtual Object {
public:
    virtual std::string type() const = 0;        // the name under which it is registered
    virtual std::string defaultTip() const = 0;  // for a field that is valid or untouched
    virtual int minChar() const { return 1; }
    virtual int maxChar() const { return std::numeric_limits<int>::max(); }

    // A field's filter for each character. None of the validators here has one: this throws.
    virtual int OnValidate(std::string_view text, int charIndex, int addedChar);

    // The error is a translated text, or empty.
    virtual bool IsValid(std::string_view text, std::string& error) = 0;

    BOOST_DESCRIBE_CLASS(IInputValidator, (), (type, defaultTip, minChar, maxChar, OnValidate, IsValid), (), ())
};

// Accepts everything.
class DefaultInputValidator : public IInputValidator {
public:
    std::string type() const override { return "Default"; }
    std::string defaultTip() const override { return {}; }
    bool IsValid(std::string_view text, std::string& error) override;

    BOOST_DESCRIBE_CLASS(DefaultInputValidator, (IInputValidator), (), (), ())
};

// Checks the length first.
class BaseInputValidator : public IInputValidator {
public:
    bool IsValid(std::string_view text, std::string& error) final;

protected:
    virtual bool CheckValidation(std::string_view text, std::string& error) = 0;

private:
    BOOST_DESCRIBE_CLASS(BaseInputValidator, (IInputValidator), (), (), ())
};

// One whose tip, lengths and check are a row of the table in InputValidators.cpp.
class TableInputValidator : public BaseInputValidator {
public:
    struct Rule;

    std::string type() const override;
    std::string defaultTip() const override;
    int minChar() const override;
    int maxChar() const override;

protected:
    explicit TableInputValidator(std::string_view type);
    bool CheckValidation(std::string_view text, std::string& error) override;

private:
    const Rule& _rule;

    BOOST_DESCRIBE_CLASS(TableInputValidator, (BaseInputValidator), (), (), ())
};

class ConfirmPasswordValidator : public TableInputValidator {
public:
    ConfirmPasswordValidator() : TableInputValidator("ConfirmPassword") {}
    void SetCompareTarget(engine::InputField* field) { _compareInput = field; }

protected:
    bool CheckValidation(std::string_view text, std::string& error) override;

private:
    Weak<engine::InputField> _compareInput;

    BOOST_DESCRIBE_CLASS(ConfirmPasswordValidator, (TableInputValidator), (SetCompareTarget), (), ())
};

class OvuPasswordValidator : public TableInputValidator {
public:
    OvuPasswordValidator() : TableInputValidator("OvuPassword") {}

    int errorNum = 0;  // of ValidationUtil::IsOvuPassword, at the last check

protected:
    bool CheckValidation(std::string_view text, std::string& error) override;

private:
    BOOST_DESCRIBE_CLASS(OvuPasswordValidator, (TableInputValidator), (errorNum), (), ())
};

// The other rows only need a class, for scripts to make.
#define TABLE_VALIDATOR(Class, type)           \
    struct Class : TableInputValidator {       \
        Class() : TableInputValidator(type) {} \
    };                                         \
    BOOST_DESCRIBE_STRUCT(Class, (TableInputValidator), ())

TABLE_VALIDATOR(PlayerNameInputValidator, "PlayerName")
TABLE_VALIDATOR(CityNameInputValidator, "CityName")
TABLE_VALIDATOR(AllianceNameInputValidator, "AllianceName")
TABLE_VALIDATOR(AllianceAliasInputValidator, "AllianceAlias")
TABLE_VALIDATOR(AllianceRankNameInputValidator, "AllianceRankName")
TABLE_VALIDATOR(FavouriteNameInputValidator, "FavouriteName")
TABLE_VALIDATOR(MailSendTitleInputValidator, "MailSendTitle")
TABLE_VALIDATOR(MailSendContentInputValidator, "MailSendContent")
TABLE_VALIDATOR(MailContactNameInputValidator, "MailContactName")
TABLE_VALIDATOR(StringYESInputValidator, "StringYES")
TABLE_VALIDATOR(EmailAddressInputValidator, "EmailAddress")
TABLE_VALIDATOR(OvuFirstLastNameValidator, "OvuFirstLastName")
TABLE_VALIDATOR(OvuCommunityNameValidator, "OvuCommunityName")
TABLE_VALIDATOR(OvuBirthdayInputValidator, "OvuBirthday")
TABLE_VALIDATOR(OvuCountryValidator, "OvuCountry")
#undef TABLE_VALIDATOR

}  // namespace game
