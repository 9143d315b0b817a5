#include "CryptoWick.h"
#include "engine/base/Log.h"
#include <charconv>
#include <memory>
#include <openssl/evp.h>

using engine::Bytes;

namespace CryptoWick {

std::optional<Bytes> hexStringToBinary(const std::string& hex) {
    Bytes bytes(hex.size() / 2);
    for (std::size_t i = 0; i < bytes.size(); ++i) {
        const char* pair = hex.data() + i * 2;
        if (std::from_chars(pair, pair + 2, bytes[i], 16).ptr != pair + 2) return {};
    }
    return bytes;
}

static std::optional<Bytes> run(bool encrypting, const Bytes& data, const std::string& key, const std::string& iv) {
    auto keyBytes = hexStringToBinary(key), ivBytes = hexStringToBinary(iv);
    if (key.size() != 64 || !keyBytes || iv.size() != 32 || !ivBytes) {
        engine::logError("An AES key has 64 hexadecimal digits, its initialisation vector 32");
        return {};
    }
    std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    Bytes result(data.size() + EVP_MAX_BLOCK_LENGTH);
    int written = 0, rest = 0;
    bool isGood =
        context &&
        EVP_CipherInit_ex(context.get(), EVP_aes_256_cbc(), nullptr, keyBytes->data(), ivBytes->data(), encrypting) &&
        EVP_CipherUpdate(context.get(), result.data(), &written, data.data(), static_cast<int>(data.size())) &&
        EVP_CipherFinal_ex(context.get(), result.data() + written, &rest);
    if (!isGood) return {};
    result.resize(static_cast<std::size_t>(written + rest));
    return result;
}

std::optional<Bytes> encryptAES_256_CBC(const Bytes& data, const std::string& key, const std::string& iv) {
    return run(true, data, key, iv);
}

std::optional<Bytes> decryptAES_256_CBC(const Bytes& data, const std::string& key, const std::string& iv) {
    return run(false, data, key, iv);
}

}  // namespace CryptoWick
