/*
 * Encrypts text with libsodium's secretbox and returns it as base64, or undoes this. Both
 * directions fetch the key through installationKey, which also starts libsodium, so it has to run
 * before the other libsodium calls here. The decoded box holds the nonce first, then tag and
 * ciphertext; seal and unseal must agree on that order and on kBase64.
 */
#include "engine/files/secrets.h"

#include <sodium.h>

#include <array>
#include <stdexcept>

#include "engine/files/files.h"

namespace engine {

using Key = std::array<uint8_t, crypto_secretbox_KEYBYTES>;
static constexpr int kBase64 = sodium_base64_VARIANT_ORIGINAL;

static Key installationKey() {
  if (sodium_init() < 0) throw std::runtime_error("libsodium does not start");
  auto path = folders().keys / "key";
  Key key;
  // A missing file or one of another length leads to a new key, and what was sealed under an
  // earlier key no longer opens.
  if (auto stored = readFile(path); stored && stored->size() == key.size()) {
    using std::filesystem::perms;
    std::filesystem::permissions(path, perms::owner_read | perms::owner_write);  // a copy may have lost them
    std::copy(stored->begin(), stored->end(), key.begin());
  } else {
    crypto_secretbox_keygen(key.data());
    replaceFile(path, key);
  }
  return key;
}

std::string seal(std::string_view plain) {
  Key key = installationKey();
  Bytes box(crypto_secretbox_NONCEBYTES + crypto_secretbox_MACBYTES + plain.size());
  // A new nonce for each call, so equal texts seal differently. It need not be secret and travels
  // in front.
  randombytes_buf(box.data(), crypto_secretbox_NONCEBYTES);
  crypto_secretbox_easy(box.data() + crypto_secretbox_NONCEBYTES, bytesOf(plain).data(), plain.size(),
                        box.data(), key.data());
  std::string sealed(sodium_base64_ENCODED_LEN(box.size(), kBase64), '\0');
  sodium_bin2base64(sealed.data(), sealed.size(), box.data(), box.size(), kBase64);
  sealed.pop_back();  // its closing zero
  return sealed;
}

std::optional<std::string> unseal(std::string_view sealed) {
  Key key = installationKey();
  Bytes box(sealed.size());
  size_t length = 0;
  if (sodium_base642bin(box.data(), box.size(), sealed.data(), sealed.size(), nullptr, &length, nullptr,
                        kBase64) != 0)
    return {};
  constexpr size_t kAround = crypto_secretbox_NONCEBYTES + crypto_secretbox_MACBYTES;
  // Checked first because the subtraction below is unsigned and would wrap. A length of exactly
  // kAround gives an empty text.
  if (length < kAround) return {};
  std::string plain(length - kAround, '\0');
  if (crypto_secretbox_open_easy(reinterpret_cast<uint8_t*>(plain.data()),
                                 box.data() + crypto_secretbox_NONCEBYTES,
                                 length - crypto_secretbox_NONCEBYTES, box.data(), key.data()) != 0)
    return {};
  return plain;
}

}  // namespace engine
