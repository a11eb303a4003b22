#pragma once

#include "engine/time/Timer.h"
#include "engine/widgets/Label.h"
#include "foundation/Engine.h"

namespace game {

// On the object of a label that says how long ago something was: writes it anew each second, while the label shows.
class AgeText : public Component {
public:
    using Age = std::function<std::string()>;

    // Does nothing when the template lacks the label.
    static void Show(engine::Label* label, Age age);

private:
    void OnEnabled() override;
    void OnDisabled() override { _writing.Cancel(); }

    Age _age;
    engine::TimerHandle _writing;

    BOOST_DESCRIBE_CLASS(AgeText, (Component), (), (), ())
};

}  // namespace game
