#include "chat/views/common/GeneralPhoto.h"

#include "chat/logic/ChatManager.h"
#include "collections/Singleton.h"
#include "config/ClientConfig.h"
#include "engine/assets/Assets.h"
#include "engine/core/io/Files.h"
#include "engine/device/Prefs.h"
#include "foundation/MacroDefinition.h"
#include "foundation/io/codecs/Base64.h"
#include "ui/widgets/input/ValidationUtil.h"

namespace game {

namespace {

std::optional<Bytes> LocalCopyOf(std::string_view picture) {
    using engine::Prefs;
    if (!Prefs::Has("CUSTOM_HEAD_PATH_URL") || Prefs::GetText("CUSTOM_HEAD_PATH_URL") != picture) return std::nullopt;
    const std::string copy = Prefs::GetText("CUSTOM_HEAD_PATH");
    if (copy.empty()) return std::nullopt;
    return MacroDefinition::ENGINE_ANDROID() ? engine::ReadFile(copy) : FromBase64(copy);
}

// The player's own upload: one texture for all who show it, which a newer copy repaints.
class OwnPortrait : public Singleton<OwnPortrait> {
public:
    // Null when the copy is damaged.
    engine::Texture2D* Show(Bytes copy) {
        constexpr int side = 128;
        if (!_texture) {
            _texture = engine::Assets::Make<engine::Texture2D>(side, side);
            _painted.reset();
        }
        if (_painted != copy) {
            if (!engine::DecodeImage(*_texture, copy)) return nullptr;
            _painted = std::move(copy);
        }
        return _texture;
    }

private:
    Weak<engine::Texture2D> _texture;
    std::optional<Bytes> _painted;
};

}  // namespace

void GeneralPhoto::Init(std::string_view picture, int) {
    if (picture.empty()) return;
    if (!userHead) userHead = WebTexture::Make(Icon);
    SetCustomHeadToWebTexture(*userHead, picture);
}

void GeneralPhoto::SetCustomHeadToWebTexture(WebTexture& texture, std::string_view picture) {
    std::optional<Bytes> copy = LocalCopyOf(picture);
    if (auto* own = copy ? OwnPortrait::Instance().Show(std::move(*copy)) : nullptr) return texture.SetTexture(own);
    SetHeadToWebTexture(texture, picture, "LeaderHead", /*isETC1=*/true);
}

void GeneralPhoto::SetHeadToWebTexture(WebTexture& texture, std::string_view picture, std::string_view folder,
                                       bool isETC1) {
    if (ValidationUtil::IsUrl(picture)) return texture.SetTexture(picture);
    if (picture.find_first_of("/\\") != picture.npos && picture.find("..") != picture.npos) picture = defaultHead;
    if (!ValidationUtil::IsWebHead(picture)) return texture.SetTexture(folder, picture, isETC1);
    texture.SetTexture(ClientConfig::GetStorageHost() + std::string(picture), folder, defaultHead, isETC1);
}

void ChatManager::SetGeneralPhoto(GeneralPhoto& photo, int64_t, std::string_view userIco) {
    photo.Init(userIco);
}

void GeneralPhoto::OnDestroyed() {
    if (const Ref<WebTexture> head = std::exchange(userHead, nullptr)) head->Dispose();
}

}  // namespace game
