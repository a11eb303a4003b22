namespace Views::map::Options {
int zombies = 0;  // of one more horde, which is instanced
}

// Zombies that gather before the player's city, stay a while, and come again from where they began.
namespace Hordes {

const int routeStyle = 2;

class Horde {
    Horde(Vector2Int from, int zombies, float age) {
        start = MapUtils::GlobalGridPosToWorldPos(WorldMap::home.x + from.x, WorldMap::home.y + from.y);
        args.zombieAmountInGroup = zombies;
        args.startSize = Vector2(5, 8) * sqrt(zombies / 300.0f);
        args.endSize = Vector2(6, 5.5f) * sqrt(zombies / 300.0f);
        args.gatherTime = 40;
        args.stayTime = 10;
        args.stopDistance = 7;
        args.showMapLine = true;
        Begin(age);
    }

    void Update(float seconds) {
        element.Update(seconds);
        if (element.Timer() < args.TotalSec()) return;
        element.Return();
        Begin(0);
    }

    private void Begin(float age) {
        const Vector3 city = MapUtils::GlobalGridPosToWorldPos(WorldMap::home.x, WorldMap::home.y);
        @element = NoisyZombieElement::Create(args, Vector2(start.x, start.y), Vector2(city.x, city.y), age, routeStyle);
        element.set_maximumLevel(6);  // by itself it shows only around the city
        element.Update(0);
    }

    private Vector3 start;
    private ZombiePartyArgs args;
    private NoisyZombieElement@ element;
}

array<Horde@> all;
float unreported;  // seconds

void Open() {
    ZIV::Framework::Map::MapManager::instance().AddPool(MapObjectDisplayType::NOISY_ZOMBIE_GROUP, NoisyZombieEntityPool());
    all.insertLast(Horde(Vector2Int(6, 24), 300, 32));
    all.insertLast(Horde(Vector2Int(18, -16), 120, 12));
    GameMain::OnUpdateEvent.Add(Update);
    if (Views::map::Options::zombies > 0) AddInstanced(Views::map::Options::zombies);
}

// It has no element: the map's entities make only the plain kind.
void AddInstanced(int zombies) {
    Crowds::Start();
    SceneObject@ made = ResourceFacade::instance().LoadTemplate("City/ZombieGroup/NoisyZombie_3D_Instancing");
    NoisyZombieComponent@ horde = made.Get<NoisyZombieComponent>();
    const Vector2 size = Vector2(0.4f, 0.4f) * sqrt(zombies);
    const Vector3 stop(0, -3 - size.y / 2, 0);
    horde.GenerateZombies(zombies, stop - Vector3(0, 3, 0), stop, size, size, 20, 0);
    horde.OnUpdateCameraDistance(horde.maximumDistance);
}

// The figures move by themselves. An element only has to keep its place in the tree, and each step costs a query.
void Update() {
    unreported += Clock::Delta();
    if (unreported < 0.5f) return;
    for (uint i = 0; i < all.length(); ++i) all[i].Update(unreported);
    unreported = 0;
}

}
