// Plays the running level as a person would: whenever the board is at rest it puts a finger on the bot's move.
class BotFinger : Base::Component {
    float rested = 0;

    void OnFrame() {
        if (!AppLaunch::Instance().MatchManager.isFighting) return;
        ZEraseMapController@ level = PuzzleMode::Level();
        ZGameDialogBase@ question = cast<ZM3ContinueBaseDialog>(ZUIManager::Instance().GetTop());
        const bool isItsTurn = level.state() != ZEraseMapController::State::PAUSED && level.isWaitingForInput() && level.canOperate();
        rested = isItsTurn || question !is null ? rested + Clock::Delta() : 0;
        if (rested < 0.6f) return;  // longer than a double tap
        rested = 0;
        if (question !is null) {
            const Vector3 button = question.transform.Find("card/yes").Position();
            Touch(button, button);
            return;
        }

        ZBotAI bot(true);
        bot.Init(level.eraseFlow());
        ZBotAI::AIMove@ move = bot.GetMove();
        if (move is null) return;
        const Vector3 from = level.eraseMapBoard().Coordinate2WordPos(move.coFrom);
        if (move.type == ZBotAI::AIMoveType::TAP) {
            Touch(from, from);
            Touch(from, from);
        } else {
            Touch(from, level.eraseMapBoard().Coordinate2WordPos(move.coTo));
        }
    }

    private void Touch(const Vector3&in from, const Vector3&in to) {
        Input::FingerDown(0, OnScreen(from));
        Input::FingerMove(0, OnScreen(to));
        Input::FingerUp(0);
    }

    private Vector2 OnScreen(const Vector3&in world) {
        const Vector3 at = Camera::ForLayer(ZEraseDefine::M3_Layer()).ToScreen(world);
        return Vector2(at.x, at.y);
    }
}
