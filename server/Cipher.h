#pragma once
#include <map>
#include <optional>
#include <string>

namespace server {

using Fields = std::map<std::string, std::string>;

// A URL's query or a POST request's body, such as "a=1&b=%E8%8A%B1".
Fields readForm(const std::string& text);
std::string fromPercent(const std::string& text);  // decodes "%E8%8A%B1"
std::string sha256(const std::string& bytes);      // in hexadecimal digits

// Encrypts what the game and its servers send each other. The game has code of its own for this, so a mistake on either
// side shows with the first request.
class Cipher {
public:
    Cipher(const std::string& hexKey, const std::string& hexVector);

    // AES-256 in CBC mode, as Base64.
    std::string encrypt(const std::string& text) const;
    std::optional<std::string> decrypt(const std::string& text) const;

    // Encrypted together with the player's token: otherwise another player could copy the text into a request, and get
    // as many coins. nullopt: the text has another player's token.
    std::string encryptNumber(long number, const std::string& token) const;
    std::optional<long> decryptNumber(const std::string& text, const std::string& token) const;

private:
    std::optional<std::string> encryptOrDecrypt(bool isEncrypting, const std::string& bytes) const;

    std::string _key, _vector;
};

}  // namespace server
