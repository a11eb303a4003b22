#pragma once

#include "engine/widgets/Label.h"
#include "engine/widgets/pictures/TextureWidget.h"
#include "foundation/Engine.h"
#include "foundation/IDisposable.h"

namespace game {

namespace Pylon::Http {
class WebTextureHttpRequest;
}

// Shows a downloaded picture, such as a player's portrait, or a packaged one. All who show an address share one
// download and one texture, which go with the last of them. Downloads run one at a time, in the order of asking, but
// one that takes some seconds lets the next begin; one that has failed is tried again when somebody else asks for it.
// Its owner keeps it: when it goes, so does its download.
class WebTexture : public IDisposable {
public:
    // The label, if there is one, says "loading" until the download has succeeded.
    WebTexture(engine::TextureWidget* texture, engine::Label* loadingLabel);
    ~WebTexture() override;
    static Ref<WebTexture> Make(engine::TextureWidget* texture, engine::Label* loadingLabel = nullptr) {
        return MakeRef<WebTexture>(texture, loadingLabel);
    }

    // Asking for what it shows or awaits does nothing. An address that isn't http or https is a failed download.
    void SetTexture(std::string_view folder, std::string_view texName, bool isETC1);
    void SetTexture(std::string_view uri, std::string_view defaultFolder, std::string_view defaultTexName,
                    bool defaultIsETC1);
    void SetTexture(std::string_view uriString) { SetTexture(uriString, {}, {}, false); }
    void SetTexture(engine::Texture2D* texture2D);

    void Reset();             // shows nothing
    void Dispose() override;  // and forgets the widgets

    static void Clear();  // ends all downloads, and their textures

private:
    using Request = Pylon::Http::WebTextureHttpRequest;

    void ShowLocal(std::string_view folder, std::string_view texName, bool isETC1);
    void TakeOff();
    void ShowDownload(Request& request);

    Weak<engine::TextureWidget> _widget;
    Weak<engine::Label> _loadingLabel;
    std::string _localName;  // with its folder
    Ref<Request> _request;

    BOOST_DESCRIBE_CLASS(WebTexture, (IDisposable),
                         (Make, (void(std::string_view, std::string_view, bool))SetTexture,
                          (void(std::string_view, std::string_view, std::string_view, bool))SetTexture,
                          (void(std::string_view))SetTexture, (void(engine::Texture2D*))SetTexture, Reset, Clear),
                         (), ())
};

}  // namespace game
