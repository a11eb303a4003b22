#pragma once

#include "engine/render/Renderer.h"

namespace engine {

// Shows a text in the world.
class TextMesh : public Renderer {
public:
    void SetText(std::string_view newText) { text = newText; }
    const std::string& Text() const { return text; }

private:
    std::string text;  // named as templates write it

    BOOST_DESCRIBE_CLASS(TextMesh, (Renderer), (SetText, Text), (), (text))
};

}  // namespace engine
