// A question with two answers, on the puzzle's stack of dialogs: the level is paused until it has closed. It takes the
// keys of its texts, and the numbers that stand in them.
class Question {
    ZGameDialogBase@ dialog = ZUIManager::Instance().PushDialog("Game_Question");
    Action@ onYes, onNo;

    Question(const string&in title, const string&in picture, const string&in text, int number = 0) {
        Part("title").Get<Label>().SetText(Language::GetContent(title));
        Part("picture").Get<SpriteWidget>().SetSprite(picture);
        Part("text").Get<Label>().SetText(Language::GetContent(text, "" + number));
        Part("back").Get<CanvasButton>().onClick.Add(Action(this.OnBackKey));
    }

    Question@ Yes(const string&in text, Action@ action, int number = 0) {
        @onYes = action;
        return Offer("yes", Language::GetContent(text, "" + number), Action(this.OnYes));
    }

    Question@ No(const string&in text, Action@ action = null) {
        @onNo = action;
        return Offer("no", Language::GetContent(text), Action(this.OnNo));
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
