/*
 * Turns PNG and JPEG bytes into RGBA images and back, through libpng and TurboJPEG. The first
 * bytes decide the format, the header gives the size, and checkSize() passes it before memory for
 * the pixels is taken. Errors of either library become exceptions, and owning pointers release the
 * library's state on those ways out too.
 */
#include "engine/resources/images.h"

#include <png.h>
#include <turbojpeg.h>

#include <algorithm>
#include <memory>
#include <stdexcept>

#include "engine/resources/Budget.h"

namespace engine {

static void checkSize(int64_t width, int64_t height, int64_t most) {
  if (width < 1 || height < 1) throw std::runtime_error("an empty picture");
  // Dividing keeps the test free of overflow, and it needs the line above, which rules out a
  // height of zero. The budget is charged for 4 bytes a pixel.
  if (width > most / height) throw std::runtime_error("a picture of too many pixels");
  Budget::spend(size_t(width * height), 4);
}

static Image decodePng(BytesView bytes, int64_t mostPixels) {
  png_image png{};
  png.version = PNG_IMAGE_VERSION;
  std::unique_ptr<png_image, decltype(&png_image_free)> freed(&png, png_image_free);
  if (!png_image_begin_read_from_memory(&png, bytes.data(), bytes.size()))
    throw std::runtime_error(png.message);
  // So far only the header has been read; the pixels follow in png_image_finish_read.
  checkSize(png.width, png.height, mostPixels);
  png.format = PNG_FORMAT_RGBA;
  Image image(int(png.width), int(png.height));
  if (!png_image_finish_read(&png, nullptr, image.rgba.data(), 0, nullptr))
    throw std::runtime_error(png.message);
  return image;
}

namespace {

class Jpeg {
 public:
  explicit Jpeg(BytesView bytes) : bytes_(bytes) {
    int subsampling, colors;
    check(tjDecompressHeader3(decoder_.get(), bytes.data(), bytes.size(), &width, &height, &subsampling,
                              &colors));
  }
  Image decode(int asWide, int asHigh, int flags) {
    Image image(asWide, asHigh);
    check(tjDecompress2(decoder_.get(), bytes_.data(), bytes_.size(), image.rgba.data(), asWide, 0, asHigh,
                        TJPF_RGBA, flags | TJFLAG_LIMITSCANS),
          !(flags & TJFLAG_STOPONWARNING));
    return image;
  }
  int width = 0, height = 0;

 private:
  // A warning means the picture came out with small faults. It passes only when decode() ran
  // without TJFLAG_STOPONWARNING, as decodePhoto() does; errors throw either way.
  void check(int result, bool mayWarn = false) {
    if (result && !(mayWarn && tjGetErrorCode(decoder_.get()) == TJERR_WARNING))
      throw std::runtime_error(tjGetErrorStr2(decoder_.get()));
  }
  std::unique_ptr<void, decltype(&tjDestroy)> decoder_{tjInitDecompress(), tjDestroy};
  BytesView bytes_;
};

}  // namespace

static bool isPng(BytesView bytes) { return bytes.size() >= 8 && png_sig_cmp(bytes.data(), 0, 8) == 0; }
static bool isJpeg(BytesView bytes) { return bytes.size() >= 2 && bytes[0] == 0xFF && bytes[1] == 0xD8; }

Image decodeImage(BytesView bytes, int64_t mostPixels) {
  if (isPng(bytes)) return decodePng(bytes, mostPixels);
  if (!isJpeg(bytes)) throw std::runtime_error("neither a PNG nor a JPEG picture");
  Jpeg jpeg(bytes);
  checkSize(jpeg.width, jpeg.height, mostPixels);
  return jpeg.decode(jpeg.width, jpeg.height, TJFLAG_STOPONWARNING);
}

Image decodePhoto(BytesView bytes, int longest) {
  constexpr int64_t kMostPixels = 64'000'000, kMostOfJpeg = 250'000'000;
  if (!isJpeg(bytes)) return decodeImage(bytes, kMostPixels);
  Jpeg jpeg(bytes);
  if (int64_t(jpeg.width) * jpeg.height > kMostOfJpeg)
    throw std::runtime_error("a picture of too many pixels");
  // Takes the fewest eighths that still reach the wished length. For 4000 pixels and longest =
  // 1000 it stops at 2, since 4000 * 2 / 8 is 1000 and one eighth would give only 500.
  int eighths = 8;
  while (eighths > 1 && std::max(jpeg.width, jpeg.height) * (eighths - 1) / 8 >= longest) --eighths;
  const tjscalingfactor scale{eighths, 8};
  const int width = TJSCALED(jpeg.width, scale), height = TJSCALED(jpeg.height, scale);
  checkSize(width, height, kMostPixels);
  return jpeg.decode(width, height, 0);
}

TexturePtr decodeTexture(std::shared_ptr<const Bytes> file, std::string name) {
  // Decoding once here lets a broken file throw at once. It must come before the file is moved
  // into the function that decodes it again.
  Image first = decodeImage(*file);
  auto texture = std::make_shared<Texture>(
      std::move(first), [file = std::move(file)] { return decodeImage(*file); }, std::move(name));
  texture->mipmaps = true;
  return texture;
}

Bytes encodePng(const Image& image) {
  png_image png{};
  png.version = PNG_IMAGE_VERSION;
  png.width = png_uint_32(image.width);
  png.height = png_uint_32(image.height);
  png.format = PNG_FORMAT_RGBA;
  // An upper bound for the buffer; writing sets size to the bytes really used, and the rest is cut
  // off.
  png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(png);
  Bytes bytes(size);
  if (!png_image_write_to_memory(&png, bytes.data(), &size, 0, image.rgba.data(), 0, nullptr))
    throw std::runtime_error(png.message);
  bytes.resize(size);
  return bytes;
}

Bytes encodeJpeg(const Image& image, int quality) {
  std::unique_ptr<void, decltype(&tjDestroy)> jpeg(tjInitCompress(), tjDestroy);
  unsigned char* made = nullptr;
  unsigned long size = 0;
  int result = tjCompress2(jpeg.get(), image.rgba.data(), image.width, 0, image.height, TJPF_RGBA, &made,
                           &size, TJSAMP_420, quality, 0);
  // TurboJPEG allocated this buffer, so tjFree must release it. It is owned before the result is
  // checked, so that a failure frees it too.
  std::unique_ptr<unsigned char, decltype(&tjFree)> freed(made, tjFree);
  if (result) throw std::runtime_error(tjGetErrorStr2(jpeg.get()));
  return Bytes(made, made + size);
}

}  // namespace engine
