// `./run --wander SEED`: a player without a plan, who plays all views by touches, in any order. Each of his deeds is a stop
// of the tour, chosen when the last is over; its steps wait for what must come of it.
namespace Tour {

funcdef Stop@ Deed();

class Habit {
    int share;  // of a hundred
    Deed@ deed;

    Habit(int share, Deed@ deed) {
        this.share = share;
        @this.deed = deed;
    }
}

const array<Habit@> habits = {Habit(12, GoElsewhere), Habit(12, TouchAnywhere), Habit(4, PinchAnywhere), Habit(4, GoBack),
                              Habit(4, Rest), Habit(4, DragGround), Habit(1, LoseLink), Habit(2, PutAway)};

int deeds;

// Mostly he plays on where he is.
Stop@ NextDeed() {
    ++deeds;
    drawAnew(deeds * 10);
    pause = Random::Float(0, 0.4f);
    if (Answer("yes") !is null) return AnswerQuestion();
    int chance = Random::Int(0, 100);
    for (uint i = 0; i < habits.length(); ++i) {
        if (chance < habits[i].share) return habits[i].deed();
        chance -= habits[i].share;
    }
    if (IsChatOpen()) return Talk();
    if (IsPlaying()) return PlayLevel();
    if (Bar::current == "City") return Build();
    if (Bar::current == "World") return March();
    if (Bar::current == "Battle") return PlayStory();
    return TouchAnywhere();
}

bool Once(int among) { return Random::Int(0, among) == 0; }

// ---- Touches and time

Vector2 Anywhere() { return Vector2(Random::Float(0, Screen::Current().width), Random::Float(0, Screen::Current().height)); }

Step@ TapStep(Action@ tap) { return Step("the finger lifts", tap, IsFingerUp); }
Step@ TapStep() { return TapStep(function() { Tap(Anywhere()); }); }

Stop@ TouchAnywhere() {
    if (Once(3)) return Stop("taps twice", {TapStep(), TapStep(function() { Tap(fingerTo); })});
    if (Once(2)) return Stop("taps", {TapStep()});
    return Stop("drags", {TapStep(function() { Drag(Anywhere(), Anywhere()); })});
}

Stop@ PinchAnywhere() { return Stop("pinches", {TapStep(function() { Pinch(Anywhere(), Anywhere()); })}); }

Stop@ GoBack() { return Stop("presses the back key", {Step("it is released", PressBack, null)}); }

void PressBack() {
    Input::Press(Key::Escape);
    Input::Release(Key::Escape);
}

double passesAt;
void Pass(float seconds) { passesAt = Clock::UnscaledNow() + seconds; }
bool HasPassed() { return Clock::UnscaledNow() > passesAt; }

Stop@ Rest() {
    return Stop("rests", {Step("time passes", function() { Pass(Once(5) ? 40 : 7); }, HasPassed),
                          Step("nothing of an earlier view is left", CheckRemains, null)});
}

// ---- The phone

Stop@ LoseLink() {
    Step@ cut = LinkStep();
    if (Once(2)) @cut.effect = null;  // he plays on meanwhile
    return Stop("loses the link", {cut});
}

// Native code does it.
bool isPutAway;
Stop@ PutAway() {
    return Stop("puts the phone away", {Step("it is taken up again", function() { isPutAway = true; }, function() { return !isPutAway; })});
}

// ---- From view to view

string goal;
bool mustAsk, asked, stays;

bool IsChatOpen() { return ChatFrame::instance !is null && ChatFrame::instance.IsOpen(); }
bool IsThere() { return goal == "Chat" ? IsChatOpen() : Bar::current == goal && !IsChatOpen(); }

Stop@ GoElsewhere() {
    goal = Bar::entries[Random::Int(0, Bar::entries.length())].title;
    mustAsk = IsAtStake() && goal != Bar::current;
    stays = Once(2);
    if (Bar::current != "Match-3") Views::puzzle::Options::level = Random::Int(1, 19);
    return Stop("goes to " + goal, {
        Step("the bar leads there, or asks", function() {
            asked = Answer("yes") is null && BarIsOpen();
            if (Answer("yes") !is null) SayYes();  // to what the tap before has opened meanwhile
            else if (asked) GoTo(goal);
            else OpenBar();
        }, function() { return (asked && Answer("no") !is null) || (IsThere() && !mustAsk); }, true),
        // A late tap may have opened the chat.
        Step("the answer is followed", function() { Say(stays ? "yes" : "no"); },
             function() { return Answer("no") is null && (stays || IsThere() || IsChatOpen()); })});
}

void CheckRemains() {
    const bool inLevel = Bar::current == "Match-3" || Bar::current == "Story";
    string remains;
    if (Views::city::isOpen != (Bar::current == "City")) remains += " the city";
    if (Views::map::isOpen != (Bar::current == "World")) remains += " the world";
    if (Views::puzzle::isOpen != (Bar::current == "Match-3")) remains += " match-3";
    if (Views::story::isOpen != (Bar::current == "Story")) remains += " the story";
    if (Bar::current != "Battle" && World::Find("Skirmish") !is null) remains += " the armies";
    if (!inLevel && IsPlaying()) remains += " a level";
    if (!inLevel && !UIManager::mainUIVisible()) remains += " a hidden screen";
    if (!remains.isEmpty()) throw("In " + Bar::current + " there is something wrong with" + remains);
}

// ---- City and world

Vector2 pulledTo;
Vector3 wanted;  // of the camera, with the same ground under the finger

Vector3 GroundAt(Vector2 pixel) { return CameraUtil::GetWorldPos(WorldMap::camera, pixel, true); }

Stop@ DragGround() {
    const bool isOverGround = (Bar::current == "City" || Bar::current == "World") && !IsChatOpen();
    if (!isOverGround || Placing::selected !is null) return Rest();
    pause = 0;
    pulledTo = Vector2(Screen::Current().width, Screen::Current().height) / 2;
    return Stop("drags the ground", {
        Step("a flight ends", function() { Pass(2); }, HasPassed),
        Step("the finger is down", function() { Input::FingerDown(0, pulledTo); }, null),
        Step("the drag begins", function() {
            pulledTo.y += 0.2f * Screen::Current().dpi;  // further than a tap may slip
            Input::FingerMove(0, pulledTo);
        }, null),
        Step("the ground stays under the finger", PullGround, FollowsFinger),
        Step("the finger lifts", function() { Input::FingerUp(0); }, null)});
}

void PullGround() {
    const Vector3 held = GroundAt(pulledTo);
    pulledTo = pulledTo + Vector2(Random::Float(-60, 60), Random::Float(-60, 60));
    wanted = CameraManager::instance().GetCameraPosition() + held - GroundAt(pulledTo);
    if (Bar::current == "City") wanted = Views::city::NearestInCity(wanted);
    Input::FingerMove(0, pulledTo);
}

bool FollowsFinger() {
    const Vector3 off = CameraManager::instance().GetCameraPosition() - wanted;
    return Input::IsOverUi(0) || Vector2(off.x, off.y).Length() < 0.02f * CameraManager::instance().GetCurrentScale() + 0.05f;
}

MapLandVO@ building;

Stop@ Build() {
    @building = Once(2) ? Granary() : Council();
    array<Step@> steps = {TapStep(function() { TapWorld(PlaceOn(building)); })};
    if (Once(3)) steps.insertLast(TapStep(function() { TapInCity("bottom/upgrade"); }));
    else steps.insertLast(TapStep(function() { Drag(PixelOf(WorldMap::camera, PlaceOn(building)), Anywhere()); }));
    steps.insertLast(TapStep(function() { TapInCity(Once(3) ? "bottom/cancel" : "bottom/confirm"); }));
    return Stop("builds", steps);
}

// The tap before may yet lead elsewhere.
void TapInCity(const string&in part) { if (Views::city::isOpen) TapWidget(Views::city::Part(part)); }

Stop@ March() {
    target = WorldMap::CellInView() + Vector2Int(Random::Int(-2, 3), Random::Int(-3, 4));
    Step@ tap = TapStep(function() { TapWorld(MapUtils::GlobalGridPosToWorldPos(target.x, target.y)); });
    return Stop("sends a march", {tap, tap});
}

// ---- Battle, levels and chat

Stop@ PlayStory() {
    return Stop("presses what the story offers", {Step("time passes", function() { Pass(Random::Float(0, 5)); }, function() {
        if (Views::battle::hud !is null) Press();  // the tap before may yet lead elsewhere
        return HasPassed();
    })});
}

// A button of the question that is open.
SceneObject@ Answer(const string&in name) {
    ZGameDialogBase@ top = IsPlaying() ? ZUIManager::Instance().GetTop() : null;
    Transform@ button = top is null || top.isClosing() ? null : top.transform.Find("card/" + name);
    return button is null || !button.sceneObject.ActiveInHierarchy() ? null : button.sceneObject;
}

ZGameDialogBase@ question;

Stop@ AnswerQuestion() {
    @question = ZUIManager::Instance().GetTop();
    const array<Action@> answers = {PressBack, SayNo, SayYes};
    return Stop("answers a question", {Step("it closes", answers[Random::Int(0, 3)], function() { return question.Destroyed(); })});
}

void Say(const string&in name) {
    SceneObject@ answer = Answer(name);
    if (answer !is null) TapWidget(answer);  // the level may have ended, and the question with it
}
void SayYes() { Say("yes"); }
void SayNo() { Say(Answer("no") is null ? "yes" : "no"); }  // a notice has one answer

bool HasMovesLeft() {
    const ZEraseRuntimeData@ play = PuzzleMode::Level().eraseRuntime();
    return play.mode() != ZMapMode::MOVE || play.moveLeft > 0;
}

bool IsAtStake() {
    return IsPlaying() && BoardWaits() && HasMovesLeft() && PuzzleMode::Level().eraseRuntime().moveUsed > 0 && !PuzzleMode::Level().eraseRuntime().goal.IsTargetFinished();
}

Stop@ PlayLevel() {
    ZEraseRuntimeData@ play = PuzzleMode::Level().eraseRuntime();
    if (Once(8) && HasMovesLeft() && play.mode() == ZMapMode::MOVE) play.AddMove(1 - play.moveLeft);  // else few levels are lost
    return Stop("plays on", {
        Step("the bot's finger plays", function() {
            @finger = World::Create("BotFinger");
            finger.Add("BotFinger");
            Pass(Random::Float(1, 8));
        }, HasPassed),
        Step("the level goes on or ends", function() { World::Destroy(finger); },
             function() { return !IsPlaying() || Answer("yes") !is null || (BoardWaits() && HasMovesLeft()); })});
}

Stop@ Talk() {
    return Stop("chats", {
        TapStep(function() { if (IsChatOpen()) TapWidget(Bottom().txtInput.sceneObject); }),
        TapStep(function() {
            if (!IsChatOpen()) return;
            Input::Type("Once more unto the breach");
            TapWidget(Bottom().btnSend.sceneObject);
        })});
}

}
