#include "chat/views/common/Utils.h"

#include "chat/text/MapLinks.h"
#include "chat/views/common/Emoji.h"
#include "chat/views/window/ChatFrame.h"
#include "engine/assets/Assets.h"
#include "engine/scene/World.h"
#include "engine/widgets/WidgetEvents.h"
#include "foundation/events/CallIfSet.h"

namespace game {

bool Utils::IsNullOrEmpty(const Value& collection) {
    if (collection.IsNone()) return true;
    if (const auto* list = collection.If<engine::List>()) return list->items.empty();
    return collection.As<Ref<engine::Map>>()->Count() == 0;
}

void Utils::ConvertCoord(engine::Label& label, std::string_view text) {
    label.SetText(MapLinks::MarkCoordinates(text));
}

std::string Utils::CreateCoordURL(std::string_view text) {
    return MapLinks::LinkCoordinates(text);
}

bool Utils::OpenUrl(const engine::Label& label) {
    if (!MapLinks::Read(label.LinkAt(engine::WidgetEvents::lastWorldPoint))) return false;
    if (ChatFrame::instance) ChatFrame::instance->CloseUI();
    return true;
}

void ChatRes::Load(std::string_view name, std::function<void(SceneObject*)> callback) {
    CallIfSet(std::move(callback), engine::Assets::Load<SceneObject>(name));
}

SceneObject& CopyChatTemplate(std::string_view name, Transform* parent) {
    const SceneObject* source = engine::Assets::Load<SceneObject>(name);
    if (!source) throw std::runtime_error("the chat's template is missing: " + std::string(name));
    return *Weak(engine::World::Copy(*source, parent));
}

void ShowChatText(engine::Label& label, std::string_view text) {
    Utils::ConvertCoord(label, text);
    SwitchEmojiLayer(label);
}

void ShowChatSummary(engine::Label& label, std::string_view text) {
    label.SetText(text);
    label.SetText(label.ProcessedText());
    SwitchEmojiLayer(label);
}

}  // namespace game
