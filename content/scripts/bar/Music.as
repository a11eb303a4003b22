// The music of the view that is open. A puzzle has its own.
namespace Music {

string current;

void Play(const string&in name) {
    if (name == current) return;
    if (!current.isEmpty()) AudioFacade::Stop(current);
    current = name;
    if (!name.isEmpty()) AudioFacade::PlayLong(name, true);
}

}
