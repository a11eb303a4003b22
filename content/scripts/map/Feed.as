// What the game server says about the world map, and what it is told: tools/loopback/world is the other side. Each
// request has the server's time (1) and the cell in view (2, 3).
namespace Feed {

enum Code {
    WorldRequest = 10,
    WorldReply,       // the player's alliance (1), the alliances, and the nodes that outlive viewports
    ViewportRequest,
    ViewportReply,    // its centre (2, 3), and the nodes around that
    WorldTick,        // once a second: the server has no clock of its own
    NodesChanged      // nodes
}
const int allianceList = Record::firstList;

const int reach = 4;  // the cells that the camera may move before the next viewport is asked for

funcdef void Handler(Record@ fields);

array<Handler@> handlers;  // by code
bool hasWorld;   // the alliances are registered, and Nodes::strongholds on the map
bool isCurrent;  // no break since then: what changes in one isn't told later
const Vector2Int nowhere(-1000, -1000);
Vector2Int centre = nowhere;  // of the current window
double askedAt = -1;          // while the world or a viewport is awaited
double nextTick;

void Listen(int code, Handler@ handler) {
    if (code >= int(handlers.length())) handlers.resize(code + 1);
    @handlers[code] = handler;
}

// With the time and the cell in view; other fields begin at 4.
RecordMessage@ Request(int code) {
    RecordMessage request(code);
    request.fields.Set(1, ClientConfig::serverTime());
    request.fields.Set(2, WorldMap::CellInView().x);
    request.fields.Set(3, WorldMap::CellInView().y);
    return request;
}

// What is lost with the link isn't sent again: the next viewport makes up for it.
void Send(RecordMessage@ request) {
    if (ClientStateManager::state == ClientState::Playing) Connection::SendUnordered(request);
}

void Open() {
    NetFacade::instance().RegistMessageHandler("Record", Receiver());
    Listen(Code::WorldReply, OnWorld);
    Listen(Code::ViewportReply, OnViewport);
    Listen(Code::NodesChanged, function(fields) { Nodes::Change(fields.Nodes()); });
    GameMain::OnUpdateEvent.Add(Update);
}

bool IsSettled() { return isCurrent && askedAt < 0 && !HasLeftWindow(); }

class Receiver : Base::Communication::ICommunicationMessageHandler {
    void HandleMessage(IGameProtocol@ message, int64 responseTime) override {
        RecordMessage@ record = cast<RecordMessage>(message);
        if (record.code < int(handlers.length()) && handlers[record.code] !is null) handlers[record.code](record.fields);
    }
}

// From level 7 on only strongholds show.
bool HasLeftWindow() {
    const Vector2Int moved = WorldMap::CellInView() - centre;
    return CameraManager::instance().GetCurrentLod() < CameraRunTime::MAP_VIEW_LEVEL_2 &&
           (abs(moved.x) > reach || abs(moved.y) > reach);
}

void Update() {
    if (ClientStateManager::state != ClientState::Playing) {
        isCurrent = false;
        askedAt = -1;
        return;
    }
    if (!Views::map::isOpen) return;  // nobody looks
    const double now = Clock::UnscaledNow();
    if ((!isCurrent || HasLeftWindow()) && (askedAt < 0 || now > askedAt + 3)) {
        askedAt = now;
        Send(Request(isCurrent ? Code::ViewportRequest : Code::WorldRequest));
    }
    if (isCurrent && now >= nextTick) {
        nextTick = now + 1;
        Send(Request(Code::WorldTick));
    }
}

void OnWorld(Record@ world) {
    isCurrent = true;
    askedAt = -1;
    centre = nowhere;
    Nodes::ownAlliance = world.Number(1);
    array<Record@>@ alliances = world.Records(allianceList);
    for (uint i = 0; i < alliances.length(); ++i) AddAlliance(alliances[i]);
    Nodes::ReplaceStrongholds(world.Nodes());
    hasWorld = true;
}

// Its id (1), name (2), short name (3), country (4), and the style (5) and colour (6) of its flag.
void AddAlliance(Record@ fields) {
    const string id = "" + fields.Number(1);
    AllianceSimpleInfoVO@ alliance = AllianceSimpleInfoVO::Allocate();
    @alliance.flagInfo = AllianceFlagInfo(StyleIn(AllianceFlagInfo::bannerStyleList, fields.Int(5)),
                                          StyleIn(AllianceFlagInfo::badgeIconList, fields.Int(5)), fields.Int(6), 4);
    alliance.UpdateFrom(id, fields.Text(2), fields.Text(3), fields.Text(4));
    AllianceSimpleInfoVOContent::instance().Add(id, alliance);
}

// A newer server may have more styles: they look like the first.
string StyleIn(const List@ known, int style) { return known[uint(style) < uint(known.Count()) ? style : 0]; }

void OnViewport(Record@ viewport) {
    askedAt = -1;
    centre = Vector2Int(viewport.Int(2), viewport.Int(3));
    Nodes::Replace(centre, viewport.Nodes());
}

}
