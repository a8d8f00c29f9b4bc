#include "app/cashout/email_fields.h"

#include "app/cashout/email.h"
#include "app/config/text.h"
#include "framework/core/string_util.h"

namespace velomir {
namespace {

std::string Read(const InputFieldCom& field) {
  return std::string(StringExtend::Trim(field.input->GetText()));
}

// No key takes the mistake away.
void ShowMistake(InputFieldCom& field, const char* key) {
  field.mistake->SetText(key ? GetText(key) : "");
  field.state->Select(key ? InputFieldCom::State::wrong : InputFieldCom::State::plain);
}

}  // namespace

std::string ReadEmail(InputFieldCom& field, InputFieldCom& again) {
  const std::string email = Read(field);
  const char* mistake = email.empty() ? "Email_Missing" : IsEmail(email) ? nullptr : "Email_Wrong";
  const bool isSame = email == Read(again);
  ShowMistake(field, mistake);
  ShowMistake(again, mistake || isSame ? nullptr : "Email_Differs");
  return !mistake && isSame ? email : "";
}

}  // namespace velomir
