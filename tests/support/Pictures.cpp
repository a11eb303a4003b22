#include "support/Pictures.h"

#include <png.h>
#include <cstdio>
#include <cstdlib>

#include <jpeglib.h>  // needs FILE and size_t before it

namespace support {
namespace {

constexpr engine::Colour32 white{255, 255, 255, 255};

}  // namespace

std::string Png(int width, int height, engine::Pixels pixels) {
    pixels.resize(width * height, white);
    png_image png{
        .version = PNG_IMAGE_VERSION, .width = uint32_t(width), .height = uint32_t(height), .format = PNG_FORMAT_RGBA};
    size_t size = PNG_IMAGE_PNG_SIZE_MAX(png);
    std::string file(size, 0);
    png_image_write_to_memory(&png, file.data(), &size, 0, pixels.data(), -width * 4, nullptr);
    file.resize(size);
    return file;
}

std::string Jpeg(int width, int height, engine::Pixels pixels) {
    pixels.resize(width * height, white);
    jpeg_error_mgr errors;
    jpeg_compress_struct jpeg{.err = jpeg_std_error(&errors)};
    unsigned char* memory = nullptr;
    unsigned long size = 0;
    jpeg_create_compress(&jpeg);
    jpeg_mem_dest(&jpeg, &memory, &size);
    jpeg.image_width = width;
    jpeg.image_height = height;
    jpeg.input_components = 4;
    jpeg.in_color_space = JCS_EXT_RGBA;
    jpeg_set_defaults(&jpeg);
    jpeg_start_compress(&jpeg, TRUE);
    for (int y = height - 1; y >= 0; --y) {
        auto row = reinterpret_cast<JSAMPROW>(&pixels[y * width]);
        jpeg_write_scanlines(&jpeg, &row, 1);
    }
    jpeg_finish_compress(&jpeg);
    jpeg_destroy_compress(&jpeg);
    std::string file(memory, memory + size);
    std::free(memory);
    return file;
}

}  // namespace support
