#include "server/Cipher.h"
#include <algorithm>
#include <charconv>
#include <memory>
#include <openssl/evp.h>
#include <sstream>
#include <stdexcept>

namespace server {

// The byte for the two hexadecimal digits at `at`; nullopt when they are not such digits.
static std::optional<char> readHex(const std::string& text, std::size_t at) {
    unsigned char byte = 0;
    const char* digits = text.data() + at;
    if (at + 2 > text.size() || std::from_chars(digits, digits + 2, byte, 16).ptr != digits + 2) return {};
    return static_cast<char>(byte);
}

static std::string fromHex(const std::string& text) {
    std::string bytes;
    for (std::size_t i = 0; i < text.size(); i += 2) bytes += readHex(text, i).value();
    return bytes;
}

std::string fromPercent(const std::string& text) {
    std::string plain;
    for (std::size_t i = 0; i < text.size(); ++i) {
        std::optional<char> byte = text[i] == '%' ? readHex(text, i + 1) : std::nullopt;
        plain += byte.value_or(text[i]);
        if (byte) i += 2;
    }
    return plain;
}

Fields readForm(const std::string& text) {
    Fields fields;
    std::istringstream parts(text);
    for (std::string part; std::getline(parts, part, '&');) {
        std::replace(part.begin(), part.end(), '+', ' ');
        std::size_t equals = std::min(part.find('='), part.size());
        fields[fromPercent(part.substr(0, equals))] = fromPercent(part.substr(std::min(equals + 1, part.size())));
    }
    return fields;
}

std::string sha256(const std::string& bytes) {
    unsigned char digest[32];
    EVP_Digest(bytes.data(), bytes.size(), digest, nullptr, EVP_sha256(), nullptr);
    std::string text;
    for (unsigned char byte : digest) text += {"0123456789abcdef"[byte / 16], "0123456789abcdef"[byte % 16]};
    return text;
}

Cipher::Cipher(const std::string& hexKey, const std::string& hexVector)
    : _key(fromHex(hexKey)), _vector(fromHex(hexVector)) {
    if (_key.size() != 32 || _vector.size() != 16) throw std::runtime_error("The settings name no usable key");
}

static unsigned char* data(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }
static const unsigned char* data(const std::string& text) {
    return reinterpret_cast<const unsigned char*>(text.data());
}

std::optional<std::string> Cipher::run(bool encrypting, const std::string& bytes) const {
    std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    std::string result(bytes.size() + EVP_MAX_BLOCK_LENGTH, '\0');
    int written = 0, rest = 0;
    EVP_CipherInit_ex(context.get(), EVP_aes_256_cbc(), nullptr, data(_key), data(_vector), encrypting);
    EVP_CipherUpdate(context.get(), data(result), &written, data(bytes), static_cast<int>(bytes.size()));
    if (!EVP_CipherFinal_ex(context.get(), data(result) + written, &rest)) return {};
    result.resize(static_cast<std::size_t>(written + rest));
    return result;
}

std::string Cipher::encrypt(const std::string& text) const {
    std::string secret = run(true, text).value(), base64(secret.size() / 3 * 4 + 5, '\0');
    int size = EVP_EncodeBlock(data(base64), data(secret), static_cast<int>(secret.size()));
    base64.resize(static_cast<std::size_t>(size));
    return base64;
}

std::optional<std::string> Cipher::decrypt(const std::string& text) const {
    std::string base64 = text;
    std::erase_if(base64, [](char sign) { return sign == ' ' || sign == '\n' || sign == '\r'; });
    std::string secret(base64.size(), '\0');
    int size = EVP_DecodeBlock(data(secret), data(base64), static_cast<int>(base64.size()));
    if (size <= 0) return {};
    secret.resize(static_cast<std::size_t>(size - base64.ends_with("=") - base64.ends_with("==")));
    return run(false, secret);
}

std::string Cipher::protect(long number, const std::string& token) const {
    return encrypt(token + "," + std::to_string(number));
}

std::optional<long> Cipher::number(const std::string& text, const std::string& token) const {
    std::string plain = decrypt(text).value_or("");
    if (!plain.starts_with(token + ",")) return {};
    long number = 0;
    const char *begin = plain.data() + token.size() + 1, *end = plain.data() + plain.size();
    if (std::from_chars(begin, end, number).ptr != end || begin == end) return {};
    return number;
}

}  // namespace server
