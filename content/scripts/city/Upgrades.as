// Raises buildings to the next level that the table has: for nothing, and in at most half a minute.
namespace Upgrades {

const int longest = 30;
const int shineFrames = 120;  // in which the effect may begin, at the work's start and at its end

Lands::LandAction@ onFinished;

// Null at its last level.
const BuildingMeta@ NextLevel(MapLandVO@ land) { return BuildingMeta::GetMeta(land.groupId, land.level + 1); }

int SecondsLeft(MapLandVO@ land) { return land.GetIntProperty("secondsLeft"); }
bool IsUnderWay(MapLandVO@ land) { return SecondsLeft(land) > 0; }
bool Shines(MapLandVO@ land) { return Clock::Frame() < land.GetIntProperty("shinesUntil"); }

void Begin(MapLandVO@ land) {
    const int seconds = Math::Min(NextLevel(land).upgrade(), longest);
    SetState(land, seconds);
    Work(land, seconds).Wait();
}

// A building that is carried is first put down, since its new picture wouldn't look carried.
void Finish(MapLandVO@ land) {
    if (Placing::isPlacing && Placing::Land() is land) {
        SetSecondsLeft(land, 1);
        return;
    }
    const BuildingMeta@ next = NextLevel(land);
    @land.buildingMeta = next;
    land.metaId = next.id;
    land.level = next.level();
    land.assetPath = next.model();
    BuildingStatisticsInfo::instance().RefreshBuildingStatistics(land, StatisticUpdateOp::UPDATE_LEVEL);
    SetState(land, 0);
    land.AddChange(MapLandVOField::UPGRADE_FINISH);
    if (onFinished !is null) onFinished(land);
}

void SetState(MapLandVO@ land, int secondsLeft) {
    land.SetIntProperty("secondsLeft", secondsLeft);
    land.SetIntProperty("shinesUntil", Clock::Frame() + shineFrames);
    land.AddChange(MapLandVOField::WORK_STATE);
}

void SetSecondsLeft(MapLandVO@ land, int seconds) {
    land.SetIntProperty("secondsLeft", seconds);
    land.AddChange(MapLandVOField::WORK_QUQUE_UPDATE);
}

// Counts one upgrade down, by the server's time: it goes on while the phone sleeps.
class Work {
    private MapLandVO@ land;
    private int fromLevel;
    private int64 endsAt;  // milliseconds

    Work(MapLandVO@ on, int seconds) {
        @land = on;
        fromLevel = on.level;
        endsAt = ClientConfig::serverTime() + seconds * 1000;
    }

    void Wait() { Timer::Schedule(1, Action(this.Tick)); }

    private void Tick() {
        if (land.level != fromLevel) return;
        const int secondsLeft = int((endsAt - ClientConfig::serverTime() + 500) / 1000);
        if (secondsLeft <= 0) Finish(land);
        else SetSecondsLeft(land, secondsLeft);
        if (land.level == fromLevel) Wait();
    }
}

}
