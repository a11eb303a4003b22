#include "platform/android/AndroidCall.h"

namespace game::android {

Handle Target::Open() const {
    struct Opener {
        Handle operator()(std::string_view className) const { return engine::Android::Class(className); }
        Handle operator()(Activity) const { return engine::Android::Activity(); }
        Handle operator()(const Handle& object) const { return object; }
    };
    Handle opened = std::visit(Opener(), _whom);
    if (!opened) throw engine::AndroidError("there is no Android object to call");
    return opened;
}

std::vector<std::string> TextsOf(const Value& answer) {
    std::vector<std::string> texts;
    if (const auto* list = answer.As<engine::List*>()) {
        for (const Value& item : list->items) texts.push_back(ResultOf<std::string>(item));
    }
    return texts;
}

}  // namespace game::android
