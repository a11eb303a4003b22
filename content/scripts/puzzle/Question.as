// A question with two answers, on the puzzle's stack of dialogs: the level is paused until it has closed.
class Question {
    ZGameDialogBase@ dialog = ZUIManager::Instance().PushDialog("Game_Question");
    Action@ onYes, onNo;

    Question(const string&in title, const string&in picture, const string&in text) {
        Part("title").Get<Label>().SetText(title);
        Part("picture").Get<SpriteWidget>().SetSprite(picture);
        Part("text").Get<Label>().SetText(text);
        Part("back").Get<CanvasButton>().onClick.Add(Action(this.OnBackKey));
    }

    Question@ Yes(const string&in text, Action@ action) {
        @onYes = action;
        return Offer("yes", text, Action(this.OnYes));
    }

    Question@ No(const string&in text, Action@ action = null) {
        @onNo = action;
        return Offer("no", text, Action(this.OnNo));
    }

    void TakeBack() { Close(null); }

    private void OnYes() { Close(onYes); }
    private void OnNo() { Close(onNo); }
    // Gives the answer that changes nothing, or else the no.
    private void OnBackKey() { Close(onYes is null ? null : onNo); }
    private void Close(Action@ then) {
        if (!dialog.Destroyed() && !dialog.isClosing()) ZUIManager::Instance().PopDialog(dialog, then);
    }

    private Question@ Offer(const string&in name, const string&in text, Action@ action) {
        Part(name + "/text").Get<Label>().SetText(text);
        Part(name).Get<Button>().onClick.Add(action);
        return this;
    }

    private SceneObject@ Part(const string&in path) { return dialog.transform.Find("card/" + path).sceneObject; }
}
