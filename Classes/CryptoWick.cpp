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
        const char* digits = hex.data() + i * 2;
        const char* end = digits + 2;
        const bool isHexadecimal = std::from_chars(digits, end, bytes[i], /*base=*/16).ptr == end;
        if (!isHexadecimal) return {};
    }
    return bytes;
}

enum Operation { Decrypt = 0, Encrypt = 1 };  // the values of OpenSSL's parameter `enc`

static std::optional<Bytes> encryptOrDecrypt(Operation operation, const Bytes& data, const std::string& key,
                                             const std::string& iv) {
    const std::optional<Bytes> keyBytes = hexStringToBinary(key);
    const std::optional<Bytes> ivBytes = hexStringToBinary(iv);
    constexpr std::size_t keyDigits = 64, ivDigits = 32;
    const bool isKeyValid = key.size() == keyDigits && keyBytes;
    const bool isIvValid = iv.size() == ivDigits && ivBytes;
    if (!isKeyValid || !isIvValid) {
        engine::logError("An AES key has 64 hexadecimal digits, its initialisation vector 32");
        return {};
    }
    std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    Bytes result(data.size() + EVP_MAX_BLOCK_LENGTH);
    int length = 0, finalLength = 0;
    const bool hasSucceeded =
        context &&
        EVP_CipherInit_ex(context.get(), EVP_aes_256_cbc(), nullptr, keyBytes->data(), ivBytes->data(), operation) &&
        EVP_CipherUpdate(context.get(), result.data(), &length, data.data(), static_cast<int>(data.size())) &&
        EVP_CipherFinal_ex(context.get(), result.data() + length, &finalLength);
    if (!hasSucceeded) return {};
    result.resize(static_cast<std::size_t>(length + finalLength));
    return result;
}

std::optional<Bytes> encryptAES_256_CBC(const Bytes& data, const std::string& key, const std::string& iv) {
    return encryptOrDecrypt(Encrypt, data, key, iv);
}

std::optional<Bytes> decryptAES_256_CBC(const Bytes& data, const std::string& key, const std::string& iv) {
    return encryptOrDecrypt(Decrypt, data, key, iv);
}

}  // namespace CryptoWick
