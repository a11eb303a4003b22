// Plays the running level as a person would: whenever the board is at rest it puts a finger on the bot's move.
class BotFinger : Base::Component {
    float rested = 0;

    void OnFrame() {
        ZEraseMapController@ level = ZEraseManager::Instance().eraseController;
        const bool isItsTurn = level !is null && level.isWaitingForInput() && level.canOperate();
        rested = isItsTurn ? rested + Clock::Delta() : 0;
        if (rested < 0.6f) return;  // longer than a double tap
        rested = 0;

        ZBotAI bot(true);
        bot.Init(level.eraseFlow());
        ZBotAI::AIMove@ move = bot.GetMove();
        if (move is null) return;
        if (move.type == ZBotAI::AIMoveType::TAP) {
            Touch(level, move.coFrom, move.coFrom);
            Touch(level, move.coFrom, move.coFrom);
        } else {
            Touch(level, move.coFrom, move.coTo);
        }
    }

    private void Touch(ZEraseMapController@ level, const ZCoordinate@ from, const ZCoordinate@ to) {
        Input::FingerDown(0, OnScreen(level, from));
        Input::FingerMove(0, OnScreen(level, to));
        Input::FingerUp(0);
    }

    private Vector2 OnScreen(ZEraseMapController@ level, const ZCoordinate@ cell) {
        const Vector3 at = Camera::ForLayer(ZEraseDefine::M3_Layer()).ToScreen(level.eraseMapBoard().Coordinate2WordPos(cell));
        return Vector2(at.x, at.y);
    }
}
