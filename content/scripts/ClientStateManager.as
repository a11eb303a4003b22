// The entry of the scripts.
namespace ClientStateManager {

int frames;

void Start() {
    Log::Info("The scripts have started.");
}

// Once a frame.
void Update() {
    if (++frames == 1) Log::Info("The first frame has run.");
}

}
