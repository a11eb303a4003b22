/*
 * Decodes PNG and JPEG files into RGBA pixels whose first row is the bottom one, and checks PNG
 * files for completeness without decoding them. Decode picks the library by the first bytes. Both
 * decoders read the header, let Blank check the size and allocate, and only then read the rows
 * into that memory. Failures of either library end as an ImageError with the library's message.
 */
#include "engine/assets/Image.h"

#include <fmt/format.h>
#include <png.h>
#include <zlib.h>
#include <algorithm>
#include <csetjmp>
#include <cstdio>
#include <memory>

#include <jpeglib.h>  // needs FILE and size_t before it

#include <jerror.h>

namespace engine {
namespace {

static_assert(sizeof(Colour32) == 4, "the decoders write pixels as four bytes");

Image Blank(uint32_t width, uint32_t height, uint32_t longestSide) {
    // Checked before anything is allocated, because a tiny file can claim a huge size.
    if (std::max(width, height) > longestSide) {
        throw ImageError(fmt::format("a picture of {} by {} pixels is too large", width, height));
    }
    // Multiplied as size_t: in 32 bits 65536 by 65536 would wrap to 0.
    return {int(width), int(height), Pixels(size_t(width) * height)};
}

Image DecodePng(ByteSpan file, int longestSide) {
    png_image png{.version = PNG_IMAGE_VERSION};
    // Blank may throw between the two read calls, and libpng's memory has to be released then as
    // well.
    const std::unique_ptr<png_image, void (*)(png_image*)> cleanUp(&png, png_image_free);
    if (png_image_begin_read_from_memory(&png, file.data(), file.size())) {
        Image image = Blank(png.width, png.height, longestSide);
        // The header call has put the file's own format here; replacing it makes libpng convert to
        // four bytes per pixel.
        png.format = PNG_FORMAT_RGBA;
        // Makes libpng take 16-bit files without colour information as sRGB rather than linear.
        png.flags |= PNG_IMAGE_FLAG_16BIT_sRGB;
        // A negative stride makes libpng put the top row at the end of the buffer. For a width of
        // 3 it is -12.
        const int bottomUp = -image.width * int(sizeof(Colour32));
        if (png_image_finish_read(&png, nullptr, image.pixels.data(), bottomUp, nullptr)) return image;
    }
    throw ImageError(fmt::format("the PNG picture is damaged: {}", png.message));
}

// libjpeg leaves by longjmp, so the two functions that call it hold nothing with a destructor.
class JpegDecoder {
public:
    JpegDecoder() {
        // Fills in all the default handlers, so our own have to be set after it.
        _jpeg.err = jpeg_std_error(&_errors);
        _jpeg.client_data = this;
        _errors.error_exit = Fail;
        _errors.emit_message = OnMessage;
        _progress.progress_monitor = LimitScans;
    }
    ~JpegDecoder() { jpeg_destroy_decompress(&_jpeg); }

    Image Decode(ByteSpan file, int longestSide) {
        if (ReadHeader(file)) {
            Image image = Blank(_jpeg.image_width, _jpeg.image_height, longestSide);
            if (ReadRows(image)) return image;
        }
        throw ImageError(fmt::format("the JPEG picture is damaged: {}", _message));
    }

private:
    // A small file of thousands of scans takes minutes; honest ones have about ten.
    static constexpr int scanLimit = 100;

    bool ReadHeader(ByteSpan file) {
        // Gives 0 at first, and 1 when Fail jumps back here. ReadRows sets its own target, since a
        // jump into a function that has returned is undefined.
        if (setjmp(_wayOut)) return false;
        jpeg_create_decompress(&_jpeg);
        // Must follow the create call, which clears the struct except for err and client_data.
        _jpeg.progress = &_progress;
        jpeg_mem_src(&_jpeg, reinterpret_cast<const unsigned char*>(file.data()), file.size());
        jpeg_read_header(&_jpeg, TRUE);
        return true;
    }

    bool ReadRows(Image& image) {
        if (setjmp(_wayOut)) return false;
        // Has to stand between reading the header, which chooses a default, and the start, which
        // fixes the output format.
        _jpeg.out_color_space = JCS_EXT_RGBA;
        jpeg_start_decompress(&_jpeg);
        while (_jpeg.output_scanline < _jpeg.output_height) {
            // The file's top row goes to the end: with a height of 4, scanline 0 lands in row 3
            // and scanline 3 in row 0.
            const size_t y = image.height - 1 - _jpeg.output_scanline;
            auto row = reinterpret_cast<JSAMPROW>(&image.pixels[y * image.width]);
            jpeg_read_scanlines(&_jpeg, &row, 1);
        }
        return true;
    }

    [[noreturn]] static void Fail(j_common_ptr jpeg) {
        auto& self = *static_cast<JpegDecoder*>(jpeg->client_data);
        // The message is stored before the jump, for Decode to put into its exception.
        jpeg->err->format_message(jpeg, self._message);
        std::longjmp(self._wayOut, 1);
    }

    // libjpeg only warns of missing data and paints it grey. Its other warnings are the quirks of cameras.
    static void OnMessage(j_common_ptr jpeg, int) {
        const int code = jpeg->err->msg_code;
        if (code == JWRN_JPEG_EOF || code == JWRN_HIT_MARKER || code == JWRN_HUFF_BAD_CODE) Fail(jpeg);
    }

    static void LimitScans(j_common_ptr jpeg) {
        // Scan 100 still passes and 101 fails. ERREXIT ends in Fail, as that is the error_exit
        // handler.
        if (reinterpret_cast<j_decompress_ptr>(jpeg)->input_scan_number > scanLimit)
            ERREXIT(jpeg, JERR_BAD_PROGRESSION);
    }

    // Zeroed, so that the destructor finds nothing to free if the create call failed.
    jpeg_decompress_struct _jpeg{};
    jpeg_error_mgr _errors{};
    jpeg_progress_mgr _progress{};
    std::jmp_buf _wayOut;
    char _message[JMSG_LENGTH_MAX] = {};
};

}  // namespace

Image Image::Decode(ByteSpan file, int longestSide) {
    if (AsText(file).starts_with("\x89PNG")) return DecodePng(file, longestSide);
    if (AsText(file).starts_with("\xFF\xD8")) return JpegDecoder().Decode(file, longestSide);
    throw ImageError("this is neither a PNG nor a JPEG picture");
}

// Walks from chunk to chunk and compares checksums up to IEND, without unpacking any pixels. Gives
// nothing if the file breaks off, a checksum differs or the size is out of range.
std::optional<Vector2Int> Image::SizeOfSoundPng(ByteSpan file) {
    constexpr size_t signature = 8, frame = 12, header = 13;  // a chunk's frame: length, kind and checksum
    const std::string_view text = AsText(file);
    const auto* bytes = reinterpret_cast<const png_byte*>(file.data());
    // At least 8 + 12 + 13 = 33 bytes, which covers the fixed offsets read below.
    if (file.size() < signature + frame + header || png_sig_cmp(bytes, 0, signature) != 0) return {};
    const uint32_t width = png_get_uint_32(bytes + 16), height = png_get_uint_32(bytes + 20);
    // Unsigned, so a side of 0 wraps to the largest number and is refused by the same comparison;
    // sideLimit itself passes.
    if (text.substr(12, 4) != "IHDR" || width - 1 >= sideLimit || height - 1 >= sideLimit) return {};

    for (size_t at = signature; file.size() - at >= frame;) {
        const size_t length = png_get_uint_32(bytes + at);
        // Compared by subtraction, so that a huge length can't overflow a sum. It also keeps `at`
        // within the file, on which the loop condition relies.
        if (length > file.size() - at - frame) break;
        // The checksum covers the kind and the data, not the length. For a 13-byte header chunk at
        // 8 that is 17 bytes from 12 on, with the stored value at 29 and the next chunk at 33.
        if (crc32_z(0, bytes + at + 4, length + 4) != png_get_uint_32(bytes + at + 8 + length)) break;
        if (text.substr(at + 4, 4) == "IEND") return Vector2Int{int(width), int(height)};
        at += frame + length;
    }
    return {};
}

}  // namespace engine
