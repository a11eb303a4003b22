#pragma once

#include "boot/ErrorCode.h"
#include "collections/Singleton.h"

#include <functional>

namespace game::ZIV::EXCEPTION {

// Shows launch errors and prompts in the loading screen's panel. Main thread only.
class ErrorManager : public engine::Object, public Singleton<ErrorManager> {
public:
    static ErrorManager& instance() { return Instance(); }

    // Also reported to analytics. OK closes the panel and runs `retry`, which may be empty.
    void ShowErrorCode(std::string_view text, std::function<void()> retry);

    void ShowTip(std::string_view text, std::function<void()> action, bool hide);

    BOOST_DESCRIBE_CLASS(ErrorManager, (), (instance, ShowErrorCode, ShowTip), (), ())
};

}  // namespace game::ZIV::EXCEPTION

namespace game {
using ZIV::EXCEPTION::ErrorManager;
}
