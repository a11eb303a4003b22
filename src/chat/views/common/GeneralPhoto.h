#pragma once

#include "engine/widgets/pictures/TextureWidget.h"
#include "foundation/Engine.h"
#include "ui/util/pictures/WebTexture.h"

namespace game {

// A player's portrait: packaged, downloaded, or the local copy of the player's own upload.
class GeneralPhoto : public Component {
public:
    static constexpr std::string_view defaultHead = "ui_wanjia_touxiang";

    void Init(std::string_view picture, int skinGroup = 0);  // an empty picture changes nothing

    static void SetCustomHeadToWebTexture(WebTexture& texture, std::string_view picture);

    // The picture is a web address, the id of an upload, or a name in the folder. It may come from anybody: a name that
    // would leave the folder shows the default.
    static void SetHeadToWebTexture(WebTexture& texture, std::string_view picture, std::string_view folder,
                                    bool isETC1);

    Weak<engine::TextureWidget> Icon;
    Ref<WebTexture> userHead;

protected:
    void OnDestroyed() override;

private:
    BOOST_DESCRIBE_CLASS(GeneralPhoto, (Component),
                         (Init, SetCustomHeadToWebTexture, SetHeadToWebTexture, Icon, userHead), (), ())
};

}  // namespace game
