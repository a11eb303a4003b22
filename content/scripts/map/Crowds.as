// Instanced figures need the one renderer, whichever view shows them first.
namespace Crowds {

void Start() {
    if (GPUInstanceGlobalRenderer::Instance() is null) World::Create("Crowds").Add<GPUInstanceGlobalRenderer>().Init();
}

}
