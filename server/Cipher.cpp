#include "server/Cipher.h"
#include <algorithm>
#include <charconv>
#include <memory>
#include <openssl/evp.h>
#include <sstream>
#include <stdexcept>

namespace server {

static std::optional<char> readHex(const std::string& text, std::size_t index) {
    if (index + 2 > text.size()) return {};
    unsigned char byte = 0;
    const char *begin = text.data() + index, *end = begin + 2;
    const bool areDigits = std::from_chars(begin, end, byte, 16).ptr == end;
    return areDigits ? std::optional(static_cast<char>(byte)) : std::nullopt;
}

static std::string fromHex(const std::string& text) {
    std::string bytes;
    for (std::size_t i = 0; i < text.size(); i += 2) bytes += readHex(text, i).value();
    return bytes;
}

std::string fromPercent(const std::string& text) {
    std::string plain;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const std::optional<char> byte = text[i] == '%' ? readHex(text, i + 1) : std::nullopt;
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
        const std::size_t nameEnd = std::min(part.find('='), part.size());
        const std::size_t valueStart = std::min(nameEnd + 1, part.size());
        fields[fromPercent(part.substr(0, nameEnd))] = fromPercent(part.substr(valueStart));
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

// nullopt if the bytes to decrypt were not encrypted with this key.
std::optional<std::string> Cipher::encryptOrDecrypt(bool isEncrypting, const std::string& bytes) const {
    std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    std::string result(bytes.size() + EVP_MAX_BLOCK_LENGTH, '\0');
    int written = 0, rest = 0;
    EVP_CipherInit_ex(context.get(), EVP_aes_256_cbc(), nullptr, data(_key), data(_vector), isEncrypting);
    EVP_CipherUpdate(context.get(), data(result), &written, data(bytes), static_cast<int>(bytes.size()));
    if (!EVP_CipherFinal_ex(context.get(), data(result) + written, &rest)) return {};
    result.resize(static_cast<std::size_t>(written + rest));
    return result;
}

std::string Cipher::encrypt(const std::string& text) const {
    const std::string encrypted = encryptOrDecrypt(/*isEncrypting=*/true, text).value();
    // Four letters for three bytes, and the zero that EVP_EncodeBlock() writes at the end.
    std::string base64(encrypted.size() / 3 * 4 + 5, '\0');
    const int length = EVP_EncodeBlock(data(base64), data(encrypted), static_cast<int>(encrypted.size()));
    base64.resize(static_cast<std::size_t>(length));
    return base64;
}

std::optional<std::string> Cipher::decrypt(const std::string& text) const {
    std::string base64 = text;
    std::erase_if(base64, [](char letter) { return letter == ' ' || letter == '\n' || letter == '\r'; });
    std::string encrypted(base64.size(), '\0');
    int size = EVP_DecodeBlock(data(encrypted), data(base64), static_cast<int>(base64.size()));
    if (size <= 0) return {};
    if (base64.ends_with("=")) --size;  // each "=" stands for a byte that the text lacks
    if (base64.ends_with("==")) --size;
    encrypted.resize(static_cast<std::size_t>(size));
    return encryptOrDecrypt(/*isEncrypting=*/false, encrypted);
}

std::string Cipher::encryptNumber(long number, const std::string& token) const {
    return encrypt(token + "," + std::to_string(number));
}

std::optional<long> Cipher::decryptNumber(const std::string& text, const std::string& token) const {
    const std::string plain = decrypt(text).value_or(""), prefix = token + ",";
    if (!plain.starts_with(prefix)) return {};
    long number = 0;
    const char *begin = plain.data() + prefix.size(), *end = plain.data() + plain.size();
    const bool isNumber = begin != end && std::from_chars(begin, end, number).ptr == end;
    return isNumber ? std::optional(number) : std::nullopt;
}

}  // namespace server
