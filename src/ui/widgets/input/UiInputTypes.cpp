#include "engine/core/types/TypeOf.h"
#include "ui/UiTypes.h"
#include "ui/widgets/input/NumberInputs.h"
#include "ui/widgets/input/ValidatingInputs.h"
#include "ui/widgets/input/ValidationUtil.h"

namespace game {

void AddUiInputTypes() {
    using engine::Types;
    Types::Add<GorseUIInput, GorseUIInput::InputType, GorseUIInput::Validation, GorseUIInput::KeyboardType,
               GorseUIInput::OnReturnKey>();
    Types::Add<ValidatingInput, ValidationInputComponent, ValidationGorseInputComponent>();
    Types::Add<NumberInput, InputComponent, IntSliderInputComponent>();

    Types::Add<ValidationUtil, IInputValidator, DefaultInputValidator, BaseInputValidator, TableInputValidator>();
    Types::Add<PlayerNameInputValidator, CityNameInputValidator, AllianceNameInputValidator,
               AllianceAliasInputValidator, AllianceRankNameInputValidator, FavouriteNameInputValidator,
               MailSendTitleInputValidator, MailSendContentInputValidator, MailContactNameInputValidator,
               StringYESInputValidator, EmailAddressInputValidator, ConfirmPasswordValidator, OvuPasswordValidator,
               OvuFirstLastNameValidator, OvuCommunityNameValidator, OvuBirthdayInputValidator, OvuCountryValidator>();
}

}  // namespace game
