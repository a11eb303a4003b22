#include "engine/assets/Texture.h"

#include "support/Pictures.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

constexpr Colour32 red{255, 0, 0, 255}, faintBlue{0, 0, 255, 128};

TEST(Texture, DecodesPngAndJpegWithTheBottomRowFirst) {
    Texture2D texture(0, 0);
    ASSERT_TRUE(DecodeImage(texture, AsBytes(support::Png(1, 2, {red, faintBlue}))));
    EXPECT_EQ(texture.GetPixels(), (Pixels{red, faintBlue}));

    ASSERT_TRUE(DecodeImage(texture, AsBytes(support::Jpeg(16, 32, Pixels(16 * 16, red)))));
    EXPECT_EQ(std::pair(texture.Width(), texture.Height()), std::pair(16, 32));
    EXPECT_LT(Distance(texture.Pixel(8, 2).ToVector(), Colour::Red().ToVector()), 0.05f);
    EXPECT_LT(Distance(texture.Pixel(8, 30).ToVector(), Colour::White().ToVector()), 0.05f);
}

TEST(Texture, ACutOrHugePictureLeavesItAsItWas) {
    Texture2D texture(3, 3);
    constexpr size_t trailer = 16;  // which holds no pixels
    for (const std::string& file : {support::Png(16, 16, {red}), support::Jpeg(16, 16, {red})}) {
        for (size_t size = 0; size < file.size() - trailer; ++size) {
            EXPECT_FALSE(DecodeImage(texture, AsBytes(file).first(size))) << size;
        }
    }
    EXPECT_FALSE(DecodeImage(texture, AsBytes(support::Png(Image::sideLimit + 1, 1))));
    EXPECT_FALSE(DecodeImage(texture, AsBytes(support::Jpeg(1, Image::sideLimit + 1))));
    EXPECT_EQ(texture.Width(), 3);
}

TEST(Texture, StaysConsistentWhicheverByteIsDamaged) {
    for (const std::string& sound : {support::Png(16, 16, {red}), support::Jpeg(16, 16, {red})}) {
        for (size_t place = 0; place < sound.size(); ++place) {
            std::string file = sound;
            file[place] ^= 0x81;
            Texture2D texture(1, 1);
            DecodeImage(texture, AsBytes(file));
            EXPECT_EQ(std::ssize(texture.GetPixels()), texture.Width() * texture.Height());
        }
    }
}

TEST(Texture, SamplesBetweenPixelsAndWrapsAsTold) {
    Texture2D texture(2, 1);
    texture.SetPixel(0, 0, Colour::Black());
    texture.SetPixel(1, 0, Colour::White());
    texture.SetPixel(2, 0, Colour::Red());

    EXPECT_EQ(texture.Sample(0.25f, 0.5f), Colour::Black());
    EXPECT_EQ(texture.Sample(0.5f, 0.5f), Colour::Grey());
    EXPECT_EQ(texture.Sample(0, 0.5f), Colour::Grey());
    texture.wrap = WrapMode::Clamp;
    EXPECT_EQ(texture.Sample(0, 0.5f), Colour::Black());
    EXPECT_EQ(texture.Sample(1e30f, -1e30f), Colour::White());
    EXPECT_THROW(texture.SetPixels({red}), std::invalid_argument);
    EXPECT_THROW(Texture2D(-1, 1), std::invalid_argument);
}

}  // namespace
}  // namespace engine
