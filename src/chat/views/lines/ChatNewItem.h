#pragma once

#include "chat/views/common/GeneralPhoto.h"
#include "chat/views/lines/ChatSignGroup.h"
#include "chat/views/lines/ChatTooltip.h"
#include "engine/time/Timer.h"
#include "engine/widgets/Panel.h"
#include "ui/lists/ViewListItem.h"

namespace game {

// A line as a row of a KListView.
class ChatNewItem : public ViewListItem, public BubbleSizes {
public:
    static inline std::string TypeName = "ChatNewItem";

    std::string Type() const override { return TypeName + std::to_string(type); }

    void SetData(ChatVO& line);
    virtual void SetContent(ChatVO& line);

    // They measure on this row, which is usually the template. The first keeps its answer in the line.
    virtual float GetItemHeight(ITranslator& line);
    virtual float GetHeight(ITranslator& line) { return ChatNewItem::GetContentHeight(line); }
    virtual float GetContentHeight(ITranslator& line) { return Measure(*lblSrcContent, line.Src_msg(), line); }

    void OnClickChatBg();  // follows a link, or else offers the tooltip of a line without a sign
    void OnClickUserInfo();
    virtual void ShowToolTip() { ShowToolTipAt(*src_bg); }
    virtual bool OpenUrl();

    int type = 0;  // 1: the template of own lines
    Event<ChatVO*> OnClickUserInfoHandler;
    Weak<GeneralPhoto> userIco;
    Weak<engine::Label> lblTitle, lblTime, lblSrcContent, lblVIP;
    Weak<engine::SpriteWidget> arrow, src_bg;
    Weak<ChatSignGroup> signGroup;
    Weak<Transform> tipPos;
    Weak<ChatTooltip> Tooltip;
    Ref<ChatVO> chatVO;

protected:
    static float Measure(engine::Label& label, std::string_view text, ITranslator& line);
    void ShowToolTipAt(const engine::Widget& bubble);

private:
    void PlaceTitle(const ChatVO& line);

    BOOST_DESCRIBE_CLASS(ChatNewItem, (ViewListItem, BubbleSizes),
                         (TypeName, SetData, SetContent, GetItemHeight, GetHeight, GetContentHeight, OnClickChatBg,
                          OnClickUserInfo, ShowToolTip, OpenUrl, type, OnClickUserInfoHandler, userIco, lblTitle,
                          lblTime, lblSrcContent, lblVIP, arrow, src_bg, signGroup, tipPos, Tooltip, chatVO),
                         (), ())
};

// Another player's line, which may show its translation in a bubble of its own.
class ChatOtherNewItem : public ChatNewItem {
public:
    static constexpr int TRANS_OFFSET = 40;

    void SetContent(ChatVO& line) override;
    float GetItemHeight(ITranslator& line) override;
    float GetHeight(ITranslator& line) override;
    float GetContentHeight(ITranslator& line) override;
    void ShowToolTip() override { ShowToolTipAt(ShowsTranslation() ? *trans_bg : *src_bg); }
    bool OpenUrl() override;

    // Tells the enclosing view: UpdateChatHeight, or without a translation ClickTransHandler.
    void OnClickTrans();

    void UpdateTranslationState() {}
    void PlayTranslationAnim() {}

    Weak<engine::SpriteWidget> trans_bg;
    Weak<engine::Label> lblTransContent, lblTransTip;
    Weak<SceneObject> translator;
    Weak<ChatSignGroup> transSignGroup;
    Weak<engine::Widget> commonHeroIco, heroNpcIco;
    Ref<ITranslator> Itranslator;

private:
    bool ShowsTranslation() const { return Itranslator && Itranslator->IsShowTranslation(); }

    BOOST_DESCRIBE_CLASS(ChatOtherNewItem, (ChatNewItem),
                         (TRANS_OFFSET, OnClickTrans, UpdateTranslationState, PlayTranslationAnim, trans_bg,
                          lblTransContent, lblTransTip, translator, transSignGroup, commonHeroIco, heroNpcIco,
                          Itranslator),
                         (), ())
};

// The row that asks for more lines once it is in view or clicked, and spins until its owner sets it to Normal.
class KListViewItemMoreLoading : public ViewListItem {
public:
    enum class State { Normal, Loading };
    BOOST_DESCRIBE_NESTED_ENUM(State, Normal, Loading)

    static inline std::string TypeName = "KListViewItemMoreLoading";

    std::string Type() const override { return TypeName; }

    State state() const { return currentState; }
    void set_state(State value);
    void ClickItem() { currentState = State::Loading; }
    bool ReachLoadMore() const { return panel && icoLoad && panel->IsVisible(*icoLoad); }
    void UpdateLoading() const { loading->transform->Rotate({0, 0, spinInterval * 180}); }
    void SetLoadingPositionX(float x) const { loading->transform->SetLocalPosition({x, -25, 0}); }

    Event<> clickItemHandler;
    Weak<SceneObject> loading;
    Weak<engine::Widget> icoLoad;
    Weak<engine::Panel> panel;
    State currentState = State::Normal;
    bool showTween = false;

protected:
    void OnFrame() override;
    void OnDestroyed() override { _spinning.Cancel(); }

private:
    static constexpr float spinInterval = 0.025f;

    engine::TimerHandle _spinning;

    BOOST_DESCRIBE_CLASS(KListViewItemMoreLoading, (ViewListItem),
                         (TypeName, state, set_state, ClickItem, ReachLoadMore, UpdateLoading, SetLoadingPositionX,
                          clickItemHandler, loading, icoLoad, panel, currentState, showTween),
                         (), ())
};

class ChatBlankItem : public ViewListItem {
public:
    static inline std::string TypeName = "ChatBlankItem";

    std::string Type() const override { return TypeName; }

    BOOST_DESCRIBE_CLASS(ChatBlankItem, (ViewListItem), (TypeName), (), ())
};

}  // namespace game
