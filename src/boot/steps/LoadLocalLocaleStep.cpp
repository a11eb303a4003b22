#include "boot/steps/LoadLocalLocaleStep.h"

#include "boot/ErrorCode.h"
#include "boot/LaunchReport.h"
#include "config/Language.h"
#include "config/device/DataCountUtils.h"
#include "foundation/log/OutputLogger.h"

#include <fmt/format.h>

namespace game {

void LoadLocalLocaleStep::Enter() {
    if (ApplyCached()) return;
    OutputLogger::Log("LoadLocalLocaleStep Locale(default)" + _language);
    LoadPackaged(_language);
}

bool LoadLocalLocaleStep::ApplyCached() {
    const ContentFile file = ContentFile::Locale(_language);
    const std::optional<Bytes> cached = file.ReadCached();
    if (!cached) return false;
    OutputLogger::Log("LoadLocalLocaleStep Locale(cache)" + file.name);
    if (Apply(*cached, file.name)) return true;
    file.Discard();  // or every start would meet it again
    return false;
}

void LoadLocalLocaleStep::LoadPackaged(std::string_view language) {
    _run->Get(ContentFile::Locale(language).packagedUrl, std::bind_front(&LoadLocalLocaleStep::OnPackaged, Ref(this)));
}

void LoadLocalLocaleStep::OnPackaged(WWWResponse& response) {
    if (_language != ContentFile::ChosenLanguage()) return;  // a newer step reads what was chosen since
    if (ApplyCached()) return;                               // a download has overtaken this reply
    if (!response.IsSuccess) {
        // Not every language has texts, which is no error as long as there is English.
        const bool fallsBack = std::exchange(_mayFallBack, false);
        OutputLogger::Log("load locale file failed: " + response.url, LoggingTarget::Runtime,
                          fallsBack ? LogLevel::Important : LogLevel::Error);
        if (fallsBack) LoadPackaged("English");
    } else if (response.www->bytes.empty()) {
        OutputLogger::Error("load locale file failed " + _language);
    } else {
        Apply(response.www->bytes, response.url);
    }
}

bool LoadLocalLocaleStep::Apply(ByteSpan file, std::string_view name) const {
    if (file.empty()) return false;
    DataCountUtils::SetInfoEvent(DataCountUtils::TAG_LOGIN, fmt::format("locale size:{} {}", file.size(), _language));
    try {
        Language::RequireLocale(file);
        return true;
    } catch (const std::exception& failure) {
        OutputLogger::Error(std::string("load locale failed:") + failure.what());
        LaunchReport::Trouble(LaunchStage::Locale, fmt::format("{}: {}", name, failure.what()));
        _run->ShowErrorCode(ErrorCode::error_code_load_local_locale);
        return false;
    }
}

}  // namespace game
