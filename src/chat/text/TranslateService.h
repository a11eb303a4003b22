#pragma once

#include "collections/Singleton.h"
#include "foundation/components/CM_Singleton.h"

#include <deque>

namespace game {

// The languages of the translation service; a code is the name.
BOOST_DEFINE_ENUM_CLASS(TranslateLanguage, zh_TW, zh_CN, vi, tr, tl, th, sv, ru, pt, pl, no, nl, ko, ja, it, id, fr, es,
                        en, el, de, ar)

// The client of the translation service, which is switched off: it takes no request, and nothing leaves the device.
class TranslateService : public Object, public Singleton<TranslateService> {
public:
    using Callback = std::function<void(const std::string& translation, Value data)>;

    struct Context {
        std::string orignalText;
        int startIndex = 0;
        std::string language;
        Value data;
        Callback callback;

        BOOST_DESCRIBE_CLASS(Context, (), (orignalText, startIndex, language, data, callback), (), ())
    };

    // The deployment settings that the signature mixes in.
    static constexpr std::string_view channelSetting = "translate.CH";
    static constexpr std::string_view secretSetting = "translate.SECRET";

    static TranslateService& instance() { return Instance(); }

    void Translate(std::string_view /*text*/, int /*startIndex*/, std::string_view /*language*/, Value /*data*/,
                   Callback) {}
    void SendTranslationRequest();  // drops the oldest
    void DoSend(const Context&) {}
    void Clear() { _queue.clear(); }

    // A request's signature. Throws engine::DeploymentError without the settings.
    static std::string GetMD5String(int64_t time, std::string_view sc, std::string_view tl);

private:
    friend Singleton;
    TranslateService() = default;

    std::deque<Context> _queue;

    BOOST_DESCRIBE_CLASS(TranslateService, (),
                         (instance, Translate, SendTranslationRequest, DoSend, Clear, GetMD5String), (), ())
};

class TranslatorManager : public BaseGameSingleton<TranslatorManager> {
public:
    // The language that every line claims, whatever the player's is.
    static std::string_view ConvetLangToISO() { return engine::EnumName(TranslateLanguage::en); }

    void ClearData() override {}

    BOOST_DESCRIBE_CLASS(TranslatorManager, (BaseGameSingleton<TranslatorManager>), (ConvetLangToISO), (), ())
};

}  // namespace game
