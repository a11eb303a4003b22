#pragma once

#include "chat/views/common/GeneralPhoto.h"
#include "chat/views/lines/ChatSignGroup.h"
#include "engine/widgets/controls/Button.h"
#include "engine/widgets/controls/ProgressBar.h"
#include "ui/views/BaseScriptItemRendererView.h"

namespace game {

// The row event of a click on another player's portrait.
inline constexpr std::string_view clickUserHeadEvent = "ClickUserHead";

// A renderer whose entry is a line. Anything else hides it.
class ChatLineRender : public BaseScriptItemRendererView {
public:
    Value data() const override { return vo; }
    void set_data(Value data) override;
    void OnClickUserHead(SceneObject*);

    Ref<ChatVO> vo;
    bool IsSelf = false;

protected:
    virtual void ShowLine() = 0;
    void ShowHead(GeneralPhoto* head) const;

private:
    BOOST_DESCRIBE_CLASS(ChatLineRender, (BaseScriptItemRendererView), (OnClickUserHead, vo, IsSelf), (), ())
};

// A speech bubble. Its skin has all parts twice, as "self…" and "other…".
class ChatContentItemRender : public ChatLineRender, public BubbleSizes {
public:
    void Replace(SceneObject& viewObj) override;
    void Dispose() override;
    void DisposeToolObjects() { _shown = nullptr; }

    void SwitchMode() { _shown = IsSelf ? &_own : &_others; }
    void Refresh() override;
    void SetContent();

private:
    struct Bubble {
        Weak<SceneObject> content;
        Weak<GeneralPhoto> head;
        Weak<engine::Label> title, time, text;
        Weak<engine::SpriteWidget> background;
        Weak<ChatSignGroup> sign;
    };

    Bubble ReadBubble(const std::string& side, int firstPlace) const;
    void ShowLine() override;

    Bubble _own, _others;
    const Bubble* _shown = nullptr;
    Subscription _headClicks;

    BOOST_DESCRIBE_CLASS(ChatContentItemRender, (ChatLineRender, BubbleSizes),
                         (DisposeToolObjects, SwitchMode, SetContent), (), ())
};

// A plea for energy, with the helps that it has had.
class ChatHelpEnergyItemRender : public ChatLineRender {
public:
    // The asker, the plea's id, and where the button is in the world.
    static inline Event<int64_t, const std::string&, Vector3> CgHelpToAllies;

    void Replace(SceneObject& viewObj) override;
    void Refresh() override;
    void OnClickBtn_Help(SceneObject*);

    Weak<engine::Button> Btn_Help;

private:
    struct Plea {
        Weak<SceneObject> content;
        Weak<GeneralPhoto> head;
        Weak<engine::Label> name;
        Weak<engine::ProgressBar> bar;
        Weak<engine::Label> count;
    };

    Plea ReadPlea(const std::string& side, int firstPlace) const;
    void ShowLine() override;

    Plea _own, _others;

    BOOST_DESCRIBE_CLASS(ChatHelpEnergyItemRender, (ChatLineRender), (CgHelpToAllies, OnClickBtn_Help, Btn_Help), (),
                         ())
};

// A row of a conversation: one of the two above.
class ChatItemRender : public ChatLineRender {
public:
    // Scripts raise it when a line's plea has changed.
    static inline Event<ChatVO*> NeedRefresh;
    static void RaiseNeedRefresh(ChatVO* line) { NeedRefresh.Raise(line); }

    void Replace(SceneObject& viewObj) override;
    void Dispose() override;
    void OnNeedRefresh(ChatVO* line);

    Ref<ChatContentItemRender> contentItem;
    Ref<ChatHelpEnergyItemRender> helpItem;

private:
    template <class Render>
    Ref<Render> Bind(std::string_view part, int place) const;
    void ShowLine() override;

    Subscription _refreshes;

    BOOST_DESCRIBE_CLASS(ChatItemRender, (ChatLineRender),
                         (NeedRefresh, RaiseNeedRefresh, OnNeedRefresh, contentItem, helpItem), (), ())
};

}  // namespace game
