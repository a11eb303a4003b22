#pragma once

#include "engine/core/EngineObject.h"
#include "engine/core/io/Bytes.h"

namespace engine {

// The base of all that the store loads, except object templates.
class Asset : public EngineObject {
public:
    // Called when the fields have been filled from a file. What it throws fails the load.
    virtual void OnLoaded() {}

private:
    BOOST_DESCRIBE_CLASS(Asset, (EngineObject), (), (), ())
};

// The base of the game's own described records in .asset files. Members absent from the file keep their defaults.
class DataAsset : public Asset {
    BOOST_DESCRIBE_CLASS(DataAsset, (Asset), (), (), ())
};

class TextAsset : public Asset {
public:
    explicit TextAsset(Bytes content = {}) : bytes(std::move(content)) {}

    std::string Text() const;  // without a byte order mark

    Bytes bytes;

private:
    BOOST_DESCRIBE_CLASS(TextAsset, (Asset), (bytes, Text), (), ())
};

class AudioClip : public Asset {
public:
    float length = 0;  // seconds
    bool failed = false;

private:
    BOOST_DESCRIBE_CLASS(AudioClip, (Asset), (length, failed), (), ())
};

class Font : public Asset {
public:
    // One of the system's; the store owns it, and a name and size give the same one while it is loaded.
    static Font* System(std::string_view name, int size);

    int size = 16;

private:
    BOOST_DESCRIBE_CLASS(Font, (Asset), (System, size), (), ())
};

class ShaderVariants : public Asset {
public:
    void WarmUp() { warmedUp = true; }

    int shaderCount = 0;
    int variantCount = 0;
    bool warmedUp = false;

private:
    BOOST_DESCRIBE_CLASS(ShaderVariants, (Asset), (WarmUp, shaderCount, variantCount, warmedUp), (), ())
};

class LightProbes : public Asset {
    BOOST_DESCRIBE_CLASS(LightProbes, (Asset), (), (), ())
};

}  // namespace engine
