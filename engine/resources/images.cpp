#include "engine/resources/images.h"

#include <png.h>
#include <turbojpeg.h>

#include <memory>
#include <stdexcept>

#include "engine/resources/Budget.h"

namespace engine {

static void checkSize(int64_t width, int64_t height, int64_t most) {
  if (width < 1 || height < 1) throw std::runtime_error("an empty picture");
  if (width > most / height) throw std::runtime_error("a picture of too many pixels");
  Budget::spend(size_t(width * height), 4);
}

static Image decodePng(BytesView bytes, int64_t mostPixels) {
  png_image png{};
  png.version = PNG_IMAGE_VERSION;
  std::unique_ptr<png_image, decltype(&png_image_free)> freed(&png, png_image_free);
  if (!png_image_begin_read_from_memory(&png, bytes.data(), bytes.size()))
    throw std::runtime_error(png.message);
  checkSize(png.width, png.height, mostPixels);
  png.format = PNG_FORMAT_RGBA;
  Image image(int(png.width), int(png.height));
  if (!png_image_finish_read(&png, nullptr, image.rgba.data(), 0, nullptr))
    throw std::runtime_error(png.message);
  return image;
}

using Jpeg = std::unique_ptr<void, decltype(&tjDestroy)>;

static Image decodeJpeg(BytesView bytes, int64_t mostPixels) {
  Jpeg jpeg(tjInitDecompress(), tjDestroy);
  auto check = [&](int result) {
    if (result) throw std::runtime_error(tjGetErrorStr2(jpeg.get()));
  };
  int width, height, subsampling, colors;
  check(tjDecompressHeader3(jpeg.get(), bytes.data(), bytes.size(), &width, &height, &subsampling, &colors));
  checkSize(width, height, mostPixels);
  Image image(width, height);
  check(tjDecompress2(jpeg.get(), bytes.data(), bytes.size(), image.rgba.data(), width, 0, height, TJPF_RGBA,
                      TJFLAG_STOPONWARNING | TJFLAG_LIMITSCANS));
  return image;
}

Image decodeImage(BytesView bytes, int64_t mostPixels) {
  if (bytes.size() >= 8 && png_sig_cmp(bytes.data(), 0, 8) == 0) return decodePng(bytes, mostPixels);
  if (bytes.size() >= 2 && bytes[0] == 0xFF && bytes[1] == 0xD8) return decodeJpeg(bytes, mostPixels);
  throw std::runtime_error("neither a PNG nor a JPEG picture");
}

TexturePtr decodeTexture(std::shared_ptr<const Bytes> file, std::string name) {
  Image first = decodeImage(*file);
  return std::make_shared<Texture>(
      std::move(first), [file = std::move(file)] { return decodeImage(*file); }, std::move(name));
}

Bytes encodePng(const Image& image) {
  png_image png{};
  png.version = PNG_IMAGE_VERSION;
  png.width = png_uint_32(image.width);
  png.height = png_uint_32(image.height);
  png.format = PNG_FORMAT_RGBA;
  png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(png);
  Bytes bytes(size);
  if (!png_image_write_to_memory(&png, bytes.data(), &size, 0, image.rgba.data(), 0, nullptr))
    throw std::runtime_error(png.message);
  bytes.resize(size);
  return bytes;
}

Bytes encodeJpeg(const Image& image, int quality) {
  Jpeg jpeg(tjInitCompress(), tjDestroy);
  unsigned char* made = nullptr;
  unsigned long size = 0;
  int result = tjCompress2(jpeg.get(), image.rgba.data(), image.width, 0, image.height, TJPF_RGBA, &made,
                           &size, TJSAMP_420, quality, 0);
  std::unique_ptr<unsigned char, decltype(&tjFree)> freed(made, tjFree);
  if (result) throw std::runtime_error(tjGetErrorStr2(jpeg.get()));
  return Bytes(made, made + size);
}

}  // namespace engine
