// What the tour does in each view.
namespace Tour {

array<Step@> Join(array<Step@> steps, array<Step@> more) {
    for (uint i = 0; i < more.length(); ++i) steps.insertLast(more[i]);
    return steps;
}

array<Step@> Opening(Action@ choose, Test@ opened) {
    return {Step("the bar unfolds", OpenBar, BarIsOpen), Step("the view opens", choose, opened)};
}

// ---- City

const array<Vector2Int> sites = {Vector2Int(44, 42), Vector2Int(46, 42)};  // where the granary may stand

MapLandVO@ Granary() { return OwnCity::model.GetFirstBuildingLand(BuildingMeta::GroupId::FoodStorehouse1); }
MapLandVO@ Council() { return OwnCity::model.GetFirstBuildingLand(BuildingMeta::GroupId::Policy); }
Vector3 PlaceOn(MapLandVO@ land) { return OwnCity::WorldPosOf(Vector2(land.x() + 0.5f, land.y() + 0.5f)); }  // within a tile, so that no rounding matters

Vector2Int site;
int areas;

// The farthest, since the chat may lie over the nearest.
UnlockLandVO@ LockedArea() {
    for (int i = CityAreas::all.length() - 1; i >= 0; --i) {
        if (CityAreas::CanUnlock(CityAreas::all[i])) return CityAreas::all[i];
    }
    return null;
}

array<Step@> CitySteps() {
    array<Step@> steps = {
        Step("the city is there", null, function() { return Views::city::isOpen && Show::HasSettled() && WorldMap::HasArrived(); }),
        Step("a tap selects the granary", function() { TapWorld(PlaceOn(Granary())); }, function() { return Placing::Land() is Granary(); }, true),
        Step("a drag moves it", function() {
            site = sites[rounds % 2];
            const Vector3 by = OwnCity::WorldPosOf(Vector2(site.x, site.y)) - OwnCity::WorldPosOf(Vector2(Granary().x(), Granary().y()));
            Drag(PixelOf(WorldMap::camera, PlaceOn(Granary())), PixelOf(WorldMap::camera, PlaceOn(Granary()) + by));
        }, function() { return Placing::isPlacing && Placing::fits; }),
        Step("it stays there", function() { TapWidget(Views::city::Part("bottom/confirm")); },
             function() { return !Placing::isPlacing && Lands::At(site) is Granary(); }),
        Step("a picture", TakePicture, PictureIsTaken)};
    if (rounds > 1) return steps;  // what follows can't be undone
    return Join(steps, {
        Step("a tap selects the council", function() { TapWorld(PlaceOn(Council())); }, function() { return Placing::Land() is Council(); }, true),
        Step("it is upgraded", function() { TapWidget(Views::city::Part("bottom/upgrade")); }, function() { return Upgrades::IsUnderWay(Council()); }),
        Step("a tap unlocks an area", function() {
            areas = CityAreas::unlockedCount;
            TapWorld(LockedArea().centerWorldPosition);
        }, function() { return CityAreas::unlockedCount == areas + 1; }, true)});
}

// ---- World

Vector2Int target;
int level;

// One that a finger can reach between the widgets.
Vector2Int NodeInView() {
    for (int i = 0; i < 49; ++i) {
        const Vector2Int cell = WorldMap::home + Vector2Int(i % 7 - 3, i / 7 - 3);
        if (cell != WorldMap::home && MapNodeVOContents::instance().GetNode(MapUtils::GlobalGridPosToGlobalIndex(cell.x, cell.y)) !is null) return cell;
    }
    throw("there is no node round the city");
    return Vector2Int();
}

array<Step@> WorldSteps() {
    return Join(Opening(function() { GoTo("World"); }, function() { return Views::map::isOpen && Feed::IsSettled() && WorldMap::HasArrived(); }), {
        Step("a tap behind the fort means the land", function() {
            target = WorldMap::home + Vector2Int(-2, 7);
            TapWorld(MapUtils::GlobalGridPosToWorldPos(target.x, target.y));
        }, function() { return Views::map::tapped == target; }),
        Step("a tap on its roof selects a node", function() {
            target = NodeInView();
            const Vector3 place = MapUtils::GlobalGridPosToWorldPos(target.x, target.y), behind = MapUtils::GlobalGridPosToWorldPos(target.x, target.y + 1);
            TapWorld(place * 0.4f + behind * 0.6f);  // hidden land
        }, function() { return Views::map::tapped == target; }, true),
        Step("another sends a march", function() { TapWorld(MapUtils::GlobalGridPosToWorldPos(target.x, target.y)); },
             function() { return Marches::IsOnItsWay(target); }),
        Step("a picture", TakePicture, PictureIsTaken),
        Step("a button leads further away", function() {
            level = CameraManager::instance().GetCurrentLod();
            TapWidget(Views::map::hud.Part("bottom/further"));
        }, function() { return CameraManager::instance().GetCurrentLod() == level + 1; })});
}

// ---- Battle

const array<string> waiting = {"dialogue", "horn", "choice/a", "fire"};

// Whatever waits for the player, until nothing does.
void Press() {
    for (uint i = 0; i < waiting.length() && IsFingerUp(); ++i) {
        SceneObject@ part = Views::battle::Part("bottom/" + waiting[i]);
        if (part.ActiveInHierarchy()) TapWidget(part);
    }
}

array<Step@> BattleSteps() {
    return Join(Opening(function() { GoTo("Battle"); }, function() { return Views::battle::hud !is null; }), {
        Step("the story is told", null, function() { Press(); return Views::battle::skirmish !is null; }),
        Step("the armies fight", null, function() { Press(); return Views::battle::skirmish.IsFighting(); }),
        Step("a picture", TakePicture, PictureIsTaken),
        Step("the battle is won", null, function() { return Views::battle::Part("bottom/again").ActiveInHierarchy(); })});
}

// ---- Match-3 and story

SceneObject@ finger;

array<Step@> PuzzleSteps() {
    return Join(Opening(function() {
        Views::puzzle::Options::level = 1;  // of those before it has gone on to the next
        GoTo("Match-3");
    }, IsPlaying), {
        Step("the board waits for a move", null, BoardWaits),
        Step("a picture", TakePicture, PictureIsTaken),
        Step("the level is won", function() {
            @finger = World::Create("BotFinger");
            finger.Add("BotFinger");
        }, function() { GoOnPlaying(); return Views::puzzle::isWon; }),
        Step("the bot rests", function() { World::Destroy(finger); }, function() { return true; })});
}

// The bot may run out of moves.
void GoOnPlaying() {
    ZGameDialogBase@ top = ZUIManager::Instance().GetTop();
    Transform@ yes = top is null ? null : top.transform.Find("card/yes");
    if (yes !is null && !top.isClosing() && IsFingerUp()) TapWidget(yes.sceneObject);
}

// With no dialog over it.
bool BoardWaits() {
    ZGameDialogBase@ top = ZUIManager::Instance().GetTop();
    return PuzzleMode::Level().isWaitingForInput() && PuzzleMode::Level().canOperate() &&
           (cast<ZEraseGameDialog>(top) !is null || cast<SmallPuzzleStoryView>(top) !is null);
}

bool IsPlaying() { return AppLaunch::Instance().MatchManager.isFighting; }

array<Step@> StorySteps() {
    return Join(Opening(function() { GoTo("Story"); }, function() { return Views::story::isOpen && IsPlaying(); }), {
        Step("the story waits for a move", null, BoardWaits),
        Step("a picture", TakePicture, PictureIsTaken),
        Step("a tap leaves it", function() { TapWidget(StoryExit()); }, function() { return !Views::story::isOpen; })});
}

SceneObject@ StoryExit() {
    return UIManager::instance().matchLayer.sceneObject.FirstBelow<SmallPuzzleStoryView>().transform.Find("stage/exit/button").sceneObject;
}

// ---- Chat

string line;

array<Step@> ChatSteps() {
    return Join(Opening(function() { GoTo("Chat"); }, function() { return ChatFrame::instance !is null && ChatFrame::instance.IsOpen(); }), {
        Step("the line is typed", function() {
            line = "Mira, this is tour " + rounds;
            TapWidget(Bottom().txtInput.sceneObject);
            Input::Type(line);
        }, function() { return Bottom().txtInput.GetValue() == line; }),
        Step("it is sent and answered", function() { TapWidget(Bottom().btnSend.sceneObject); }, IsAnswered),
        Step("a picture", TakePicture, PictureIsTaken)});
}

ChatNewBottom@ Bottom() { return ChatHud::page.chatView.bottomView; }

bool IsAnswered() {
    const List@ lines = ChatManager::instance().GetChatListByType(ChatType::WORLD, ChatAllianceShowType::All);
    for (int i = lines.Count() - 1; i > 0; --i) {
        if (cast<ChatVO>(lines[i]).Src_msg() == line) return true;
    }
    return false;
}

// Who asks for the chat while its link is broken, and goes on, finds no chat over the next view.
array<Step@> LinklessSteps() {
    return {
        Step("the chat's link breaks", function() {
            ChatSocket::instance().Connect("127.0.0.1", 1);
            ChatSocket::instance().client.Disconnect();
            Dispatcher::SendNow(MsgDef::CHAT_CONNECT_ERROR);
        }, function() { return !ChatManager::instance().isConnect; }),
        Step("he asks for it", Views::chat::Open, null), Step("he goes on", Views::puzzle::Open, null),
        Step("the link mends", function() { ChatSocket::instance().Connect("127.0.0.1", ChatManager::CHAT_PORT); },
             function() { return ChatManager::instance().isConnect; }),
        Step("the board waits for a move", null, function() { return BoardWaits() && !ChatHud::IsWindowOpen(); })};
}

// ---- Leaps

// To a view, whatever the one before is doing.
class Leap {
    private Bar::Entry@ to;

    Leap(uint index) { @to = Bar::entries[index]; }
    Step@ Take() { return Step("a leap to " + to.title, to.open, Test(this.IsThere)); }
    bool IsThere() { return Bar::current == to.title || to.title == "Chat"; }  // which lies over another
}

Step@ LinkStep() {
    return Step("the link mends", function() { NetFacade::instance().ChangeConnectState(Communication::EClientConnectState::ConnectStateBreak); },
                function() { return ClientStateManager::state == ClientState::Playing && !ClientConfig::biIsReloading; });
}

// From each view to each other, and a broken link in each. When it is resumed, tables and texts are read again.
array<Step@> LeapSteps() {
    array<Step@> steps;
    for (uint from = 0; from < Bar::entries.length(); ++from) {
        steps.insertLast(Leap(from).Take());
        steps.insertLast(LinkStep());
        for (uint to = 0; to < Bar::entries.length(); ++to) {
            if (to == from) continue;
            steps.insertLast(Leap(to).Take());
            steps.insertLast(Leap(from).Take());
        }
    }
    steps.insertLast(Leap(0).Take());
    return steps;
}

}
