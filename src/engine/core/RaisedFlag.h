#pragma once

namespace engine {

// Sets a flag for as long as it lives.
class [[nodiscard]] RaisedFlag {
public:
    explicit RaisedFlag(bool& flag) : _flag(flag) { _flag = true; }
    RaisedFlag(const RaisedFlag&) = delete;
    ~RaisedFlag() { _flag = false; }

private:
    bool& _flag;
};

}  // namespace engine
