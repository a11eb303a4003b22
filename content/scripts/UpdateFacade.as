// Delayed and repeated calls for native code, which completes the opening and closing of popups by them.

class LimitUpdator : Base::ILimitUpdator {
    private ValueAction@ handler;
    private Value param;
    private int frames, dueFrame;
    private float seconds;
    private double dueTime;
    private bool repeats, running = true;

    LimitUpdator(int frames, float seconds, bool repeats, ValueAction@ handler, const Value&in param) {
        this.frames = frames;
        this.seconds = seconds;
        this.repeats = repeats;
        @this.handler = handler;
        this.param = param;
        Arm();
    }

    bool active() const override { return running; }
    void set_active(bool active) override { running = active; }

    void Update() {
        if (!running || Clock::Frame() < dueFrame || Clock::Now() < dueTime) return;
        running = repeats;
        Arm();
        handler(param);
    }

    private void Arm() {
        dueFrame = Clock::Frame() + frames;
        dueTime = Clock::Now() + seconds;
    }
}

class UpdateFacade : Base::ICommunicationUpdateFacade {
    private array<LimitUpdator@> updators;

    UpdateFacade() { GameMain::OnUpdateEvent.Add(Action(this.Update)); }

    ILimitUpdator@ IUpdateFacade_AddTimeLimitUpdatorMethod(float seconds, ValueAction@ handler, const Value&in param) {
        return Add(LimitUpdator(0, seconds, true, handler, param));
    }
    ILimitUpdator@ IUpdateFacade_AddFrameLimitUpdatorMethod(int frames, ValueAction@ handler, const Value&in param) {
        return Add(LimitUpdator(frames, 0, true, handler, param));
    }
    ILimitUpdator@ IUpdateFacade_CallOnceMethod(int frames, ValueAction@ handler, const Value&in param) {
        return Add(LimitUpdator(frames, 0, false, handler, param));
    }
    ILimitUpdator@ IUpdateFacade_CallOnceMethod(float seconds, ValueAction@ handler, const Value&in param) {
        return Add(LimitUpdator(0, seconds, false, handler, param));
    }
    void IUpdateFacade_RemoveLimitUpdatorMethod(ILimitUpdator@ updator) { updator.set_active(false); }

    private LimitUpdator@ Add(LimitUpdator@ updator) {
        updators.insertLast(updator);
        return updator;
    }

    private void Update() {
        for (uint i = 0, count = updators.length(); i < count; ++i) updators[i].Update();
        for (int i = int(updators.length()) - 1; i >= 0; --i) {
            if (!updators[i].active()) updators.removeAt(i);
        }
    }
}
