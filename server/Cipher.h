#pragma once
#include <map>
#include <optional>
#include <string>

namespace server {

using Fields = std::map<std::string, std::string>;

// Parses "a=1&b=%E8%8A%B1", from a URL's query or a POST body.
Fields readForm(const std::string& text);
std::string fromPercent(const std::string& text);  // decodes "%E8%8A%B1" in a URL
std::string sha256(const std::string& bytes);      // in hexadecimal digits

// The encryption of texts and numbers between the game and its servers. The game has its own code for this on purpose:
// a mistake in either of the two then shows as soon as they talk to each other.
class Cipher {
public:
    Cipher(const std::string& hexKey, const std::string& hexVector);

    // AES-256 in CBC mode, written in Base64.
    std::string encrypt(const std::string& text) const;
    std::optional<std::string> decrypt(const std::string& text) const;

    // Encrypts a number together with its player's token, so that no other player can reuse it.
    std::string protect(long number, const std::string& token) const;
    std::optional<long> unprotect(const std::string& text, const std::string& token) const;

private:
    std::optional<std::string> encryptOrDecrypt(bool isEncrypting, const std::string& bytes) const;

    std::string _key, _vector;
};

}  // namespace server
