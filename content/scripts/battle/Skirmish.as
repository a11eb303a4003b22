// Two armies walk in. A guided click opens the fire, the raiders fall group by group, and a horde comes up behind them.
class Skirmish : Base::Component {
    private Guide::Battle::BattleTeam@ own, raiders;
    private Guide::Battle::BattleUnitType vanguard;
    private MeshResourceSetPack@ fadePack;
    private array<EngineObject@> loaded;
    private bool isFighting;
    private array<Skirmish::Step@> plan;  // what is still to come

    void Begin(Guide::Battle::BattleUnitType strikesFirst) {
        vanguard = strikesFirst;
        @fadePack = cast<MeshResourceSetPack>(ResourceFacade::instance().LoadObject("Serialized/Guide/FadePack", ResourceType::Other));
        loaded.insertLast(fadePack);
        @own = Muster(Skirmish::ahead, Guide::Battle::BattleSideType::Self, Colour(0.55f, 0.75f, 1, 1));
        @raiders = Muster(-Skirmish::ahead, Guide::Battle::BattleSideType::Enemy, Colour(1, 0.5f, 0.42f, 1));
        AddHorde();
        Views::battle::Say("battle_begins");
        At(Skirmish::marchSeconds, Action(this.AskToFire));
    }

    bool IsFighting() const { return isFighting; }

    void End() {
        plan.resize(0);  // this frame may still come to it
        ApplicationFacade::instance().RemoveObserver("FinishCurrentGuide", this);
        own.Dispose();
        raiders.Dispose();
        for (uint i = 0; i < loaded.length(); ++i) ResourceFacade::instance().Unload(loaded[i]);
        World::Destroy(sceneObject);
    }

    void OnFrame() {
        own.OnUpdate();
        raiders.OnUpdate();
        for (uint i = 0; i < plan.length(); ++i) {
            if (Clock::Now() < plan[i].time) continue;
            Action@ act = plan[i].act;
            plan.removeAt(i--);
            act();
        }
    }

    private Guide::Battle::BattleTeam@ Muster(Vector2 facing, Guide::Battle::BattleSideType side, Colour colour) {
        Guide::Battle::BattleTeamData army;
        if (side == Guide::Battle::BattleSideType::Self) AddRank(army, facing, "Hero", 1, -0.8f, 0);
        AddRank(army, facing, "Soldier", 6, 0, 0.55f);
        AddRank(army, facing, "Tank", 3, 1.15f, 1.3f);
        AddRank(army, facing, "Missile", 2, 2.4f, 1.3f);
        AddRank(army, facing, "Helicopter", 2, 3.8f, 1.9f);

        auto@ team = World::Create("Army").Add<Guide::Battle::BattleTeam>();
        team.Init(army, facing, side, fadePack);
        const List@ sprites = team.sceneObject.AllBelow("SpriteRenderer", false);
        for (int i = 0; i < sprites.Count(); ++i) {
            SpriteRenderer@ sprite = cast<SpriteRenderer>(sprites[i]);
            if (!sprite.facesCamera) sprite.colour = colour;
        }
        team.EnableSelect(true);
        team.SetPosition(Skirmish::field + Vector3(facing.x, facing.y, 0) * -(Skirmish::halfGap + Skirmish::marchSeconds * Skirmish::pace));
        team.Move(Skirmish::marchSeconds, Skirmish::pace);
        return team;
    }

    private void AddRank(Guide::Battle::BattleTeamData@ army, Vector2 facing, const string&in skin, int count, float behind, float apart) {
        for (int i = 0; i < count; ++i) {
            const float aside = (i - (count - 1) / 2.0f) * apart;
            Guide::Battle::BattleUnitData unit;
            unit.templateName = "GuideBattle_" + skin;
            unit.position = Vector3(facing.y * aside - facing.x * behind, -facing.x * aside - facing.y * behind, 0);
            army.battleUnitDatas.Add(unit);
        }
    }

    private void AddHorde() {
        NoisyZombieComponent@ horde = Load("City/ZombieGroup/NoisyZombie_3D_Instancing").Get<NoisyZombieComponent>();
        horde.GenerateZombies(500, Skirmish::field + Vector3(-1.5f, 13.5f, 0), Skirmish::field + Vector3(-0.8f, 9.9f, 0), Vector2(9, 6), Vector2(10, 4), 20, 0);
        horde.OnUpdateCameraDistance(horde.maximumDistance);
    }

    private SceneObject@ Load(const string&in template) {
        SceneObject@ object = ResourceFacade::instance().LoadTemplate(template);
        loaded.insertLast(object);
        return object;
    }

    private void At(float seconds, Action@ act) { plan.insertLast(Skirmish::Step(seconds, act)); }

    // ---- The steps

    private void AskToFire() {
        SceneObject@ button = Views::battle::Part("bottom/fire");
        button.SetActive(true);
        @button.Add<GuideClickComponent>().proxyListener = GuidedButton(Action(this.OpenFire));
        ApplicationFacade::instance().RegisterObserver("FinishCurrentGuide", this, NotificationHandler(this.OnGuideFinished));
    }

    private void OnGuideFinished(Notification@ note) {
        ApplicationFacade::instance().RemoveObserver("FinishCurrentGuide", this);
        GuideClickComponent@ guide = Views::battle::Part("bottom/fire").Get<GuideClickComponent>();
        guide.Dispose();
        guide.sceneObject.SetActive(false);
        World::Destroy(guide);
    }

    private void OpenFire() {
        Views::battle::Say("battle_fire");
        own.Attack(vanguard, raiders);
        At(1.2f, Action(this.AllFire));
        At(4, function() { Views::battle::skirmish.Lose(Guide::Battle::BattleUnitType::Soldier); });
        At(6, function() { Views::battle::skirmish.Lose(Guide::Battle::BattleUnitType::Tank); });
        At(8, function() { Views::battle::skirmish.Lose(Guide::Battle::BattleUnitType::Helicopter); });
        At(9.5f, Action(this.Barrage));
        At(14, Action(this.Win));
    }

    private void AllFire() {
        isFighting = true;
        for (int type = Guide::Battle::BattleUnitType::Soldier; type <= Guide::Battle::BattleUnitType::Helicopter; ++type) {
            own.Attack(Guide::Battle::BattleUnitType(type), raiders);
            raiders.Attack(Guide::Battle::BattleUnitType(type), own);
        }
    }

    void Lose(Guide::Battle::BattleUnitType type) { raiders.Dead(type); }

    private void Barrage() {
        Load("Guide/Barrage").transform.SetPosition(Skirmish::field + Vector3(Skirmish::ahead.x, Skirmish::ahead.y, 0) * (Skirmish::halfGap + 2));
        raiders.Dead(Guide::Battle::BattleUnitType::Missile);
        raiders.IsDead = true;
        own.IsDead = true;
    }

    private void Win() {
        own.Idle();
        Views::battle::Say("battle_won");
        Views::battle::Part("bottom/again").SetActive(true);
        Log::Info("The battle is won, and " + raiders.transform.ChildCount() + " raiders are left");
    }
}

namespace Skirmish {

const Vector3 field(-185, 0, 0);  // open land, far from the player's city
const Vector2 ahead(0, 1);  // of the player's army; vehicles stand at multiples of 45 degrees
const float halfGap = 1.8f;           // between the two front ranks
const float marchSeconds = 2.5f, pace = 1;

// No tree stands on the field.
bool Covers(Vector3 place) {
    place -= field;
    return abs(place.x) < 5.5f && place.y > -9 && place.y < 14;
}

class Step {
    double time;
    Action@ act;

    Step(float seconds, Action@ act) {
        time = Clock::Now() + seconds;
        @this.act = act;
    }
}

}

// What a guide's step passes its click on to.
class GuidedButton : Base::GuideClickComponent::IProxyListener {
    GuidedButton(Action@ clicked) { @onClick = clicked; }

    bool hasClickHandler() const override { return true; }
    void ExecuteClick(SceneObject@ button) override { onClick(); }

    private Action@ onClick;
}
