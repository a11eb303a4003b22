#pragma once

#include "engine/scene/Component.h"
#include "foundation/Engine.h"

namespace game {

// Installs the network's process-wide hooks, and passes the application's pause and resume on. The application's entry
// carries the one there is.
class GameMessageManager : public Component {
public:
    // The last that was created; null without one.
    static GameMessageManager* Instance() { return _instance; }

    // Certificates are judged by the platform's rules alone, and the game socket reports to analytics. The entry may
    // replace either afterwards.
    void OnInit();

protected:
    void OnCreated() override { _instance = this; }
    void OnPaused(bool paused) override;

private:
    static inline Weak<GameMessageManager> _instance;

    BOOST_DESCRIBE_CLASS(GameMessageManager, (Component), (Instance, OnInit), (), ())
};

}  // namespace game
