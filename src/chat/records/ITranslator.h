#pragma once

#include "foundation/Engine.h"

namespace game {

// A text that may have a translation, with what the views remember of it.
class ITranslator : public virtual Object {
public:
    virtual bool IsShowTranslation() = 0;
    virtual void set_IsShowTranslation(bool shown) = 0;
    virtual bool IsTranslating() = 0;
    virtual void set_IsTranslating(bool running) = 0;
    virtual std::string Src_msg() = 0;
    virtual void set_Src_msg(std::string text) = 0;
    virtual std::string Trans_msg() = 0;
    virtual void set_Trans_msg(std::string text) = 0;
    virtual bool HasTranslation() = 0;
    virtual float ItemHeight() = 0;
    virtual void set_ItemHeight(float height) = 0;
    virtual float ItemTransHeight() = 0;
    virtual void set_ItemTransHeight(float height) = 0;
    virtual std::string From_lang() = 0;
    virtual void set_From_lang(std::string language) = 0;
    virtual bool CanTranslation() = 0;
    virtual bool CanShowTips() = 0;

    BOOST_DESCRIBE_CLASS(ITranslator, (),
                         (IsShowTranslation, set_IsShowTranslation, IsTranslating, set_IsTranslating, Src_msg,
                          set_Src_msg, Trans_msg, set_Trans_msg, HasTranslation, ItemHeight, set_ItemHeight,
                          ItemTransHeight, set_ItemTransHeight, From_lang, set_From_lang, CanTranslation, CanShowTips),
                         (), ())
};

}  // namespace game
