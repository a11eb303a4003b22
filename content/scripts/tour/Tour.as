// `./run --tour`: a walk through the views of the game, by touches. Each step has an effect to wait for; one that stays
// away ends the tour. tools/play calls Begin and reads the rest by name; it saves a picture whenever one is named.
namespace Tour {

const float patience = 240;  // seconds of the game's time
const float insistence = 1;  // between two tries

funcdef bool Test();

class Step {
    string name;
    Action@ act;
    Test@ effect;
    bool insists;  // tries again, since something may have been in the way: a speech bubble, or a hero

    Step(const string&in name, Action@ act, Test@ effect, bool insists = false) {
        this.name = name;
        @this.act = act;
        @this.effect = effect;
        this.insists = insists;
    }
}

class Stop {
    string title;
    array<Step@> steps;

    Stop(const string&in title, array<Step@> steps) {
        this.title = title;
        this.steps = steps;
    }
}

int rounds;
IntAction@ drawAnew;  // only for a player who wanders: begins a step's random numbers
float pause = 0.4f;  // between two steps: a finger's lift, and more than a double tap leaves between its taps
string picture;  // the name of one that is wanted now
string missed;   // the step whose effect stayed away
bool isOver;

array<Stop@> stops;
uint stop, step;
bool isActing;
double since, lastTry;

void Begin() {
    ++rounds;
    // Fireflies that come out by the clock, in a later round alone, would count as left behind.
    if (drawAnew is null && Views::map::Options::daytime.isEmpty()) Views::map::Options::daytime = "evening";
    if (drawAnew !is null) stops = {Stop("City", {CitySteps()[0]})};
    else stops = {Stop("City", CitySteps()), Stop("World", WorldSteps()), Stop("Battle", BattleSteps()), Stop("Match-3", PuzzleSteps()),
             Stop("Story", StorySteps()), Stop("Chat", ChatSteps()), Stop("Chat without a link", LinklessSteps()), Stop("Leaps", LeapSteps())};
    stop = step = 0;
    isOver = isActing = false;
    missed = "";
    since = Clock::UnscaledNow();
    GameMain::OnUpdateEvent.Add(Walk);
}

void Walk() {
    MoveFinger();
    const double waited = Clock::UnscaledNow() - since;
    Step@ current = stops[stop].steps[step];
    if (!isActing) {
        if (waited < pause || !IsFingerUp()) return;  // in slow frames, a touch outlasts the pause
        isActing = true;
        since = lastTry = Clock::UnscaledNow();
        if (drawAnew !is null) drawAnew(deeds * 10 + 1 + step);
        if (current.act !is null) current.act();
    } else if (current.effect is null || current.effect()) {
        isActing = false;
        since = Clock::UnscaledNow();
        if (++step == stops[stop].steps.length()) GoOn();
    } else if (current.insists && Clock::UnscaledNow() > lastTry + insistence) {
        lastTry = Clock::UnscaledNow();
        current.act();
    } else if (waited > patience) {
        missed = stops[stop].title + ": " + current.name;
        picture = "missed";
        End();
    }
}

void GoOn() {
    Log::Info("Tour: " + stops[stop].title + ", " + step + " steps");
    step = 0;
    if (++stop < stops.length()) return;
    if (drawAnew is null) End();
    else stops = {NextDeed()};
    stop = 0;
}

void End() {
    GameMain::OnUpdateEvent.Remove(Walk);
    isOver = true;
}

// ---- Touches

// A touch lasts as long as a person's, however slow the frames are: later it would be a long press.
const float touchSeconds = 0.18f;
bool isPinch;  // a second finger does the opposite

Vector2 fingerFrom, fingerTo;
bool isFingerDown;
double downSince;
float fingerWay;  // the part that it has gone

bool IsFingerUp() { return !isFingerDown; }

void Drag(Vector2 from, Vector2 to) {
    fingerFrom = from;
    fingerTo = to;
    isFingerDown = true;
    downSince = Clock::UnscaledNow();
    fingerWay = 0;
    Input::FingerDown(0, from);
}

void Pinch(Vector2 from, Vector2 to) {
    Drag(from, to);
    isPinch = true;
    Input::FingerDown(1, Opposite(from));
}

Vector2 Opposite(Vector2 pixel) { return Vector2(Screen::Current().width, Screen::Current().height) - pixel; }

void MoveFinger() {
    if (IsFingerUp()) return;
    if (fingerWay == 1) {
        Input::FingerUp(0);
        if (isPinch) Input::FingerUp(1);
        isFingerDown = isPinch = false;
    } else {
        fingerWay = Math::Min((Clock::UnscaledNow() - downSince) / touchSeconds, 1);
        const Vector2 at = fingerFrom + (fingerTo - fingerFrom) * fingerWay;
        Input::FingerMove(0, at);
        if (isPinch) Input::FingerMove(1, Opposite(at));
    }
}

Vector2 PixelOf(Camera@ camera, Vector3 place) {
    const Vector3 pixel = camera.ToScreen(place);
    return Vector2(pixel.x, pixel.y);
}

void Tap(Vector2 pixel) { Drag(pixel, pixel); }
void TapWidget(SceneObject@ widget) { Tap(PixelOf(Camera::ForLayer(widget.layer), widget.transform.Position())); }
void TapWorld(Vector3 place) { Tap(PixelOf(WorldMap::camera, place)); }

// The bar unfolds at the first tap and leads to the view at the second.
void OpenBar() { TapWidget(Bar::view.Part("menu")); }
bool BarIsOpen() { return Bar::view.IsOpen(); }
void GoTo(const string&in title) { TapWidget(Bar::view.Part("row").transform.Find(title).sceneObject); }

void TakePicture() { picture = stops[stop].title.ToLower(); }
bool PictureIsTaken() { return picture.isEmpty(); }

}
