#pragma once

#include "engine/widgets/Label.h"
#include "foundation/Engine.h"

namespace game {

// The links to the map in a label's text; MapLinks has their form.
class Utils {
public:
    static bool IsNullOrEmpty(const Value& collection);  // none, a List or a Map; throws for anything else

    static void ConvertCoord(engine::Label& label, std::string_view text);
    static std::string CreateCoordURL(std::string_view text);  // each coordinate as a link, and nothing else changed

    // Whether the last touch met such a link. It then closes the chat's window; moving the map is for the caller.
    static bool OpenUrl(const engine::Label& label);

    BOOST_DESCRIBE_CLASS(Utils, (), (IsNullOrEmpty, ConvertCoord, CreateCoordURL, OpenUrl), (), ())
};

// The chat's templates, which are packaged with the application.
class ChatRes {
public:
    // Calls back at once, with null when there is none.
    static void Load(std::string_view name, std::function<void(SceneObject*)> callback);

    BOOST_DESCRIBE_CLASS(ChatRes, (), (Load), (), ())
};

class ChatAudio : public Object {
public:
    BOOST_DESCRIBE_CLASS(ChatAudio, (), (), (), ())
};

// Copies one of those templates, and throws when it is missing.
SceneObject& CopyChatTemplate(std::string_view name, Transform* parent);

// With links and emoji.
void ShowChatText(engine::Label& label, std::string_view text);

// Keeps of the text what the label has room for.
void ShowChatSummary(engine::Label& label, std::string_view text);

}  // namespace game
