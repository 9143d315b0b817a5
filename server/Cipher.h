#pragma once
#include <map>
#include <optional>
#include <string>

namespace server {

using Fields = std::map<std::string, std::string>;

// Reads a text such as "a=1&b=%E8%8A%B1", which is a URL's query or the body of a POST request.
Fields readForm(const std::string& text);
std::string fromPercent(const std::string& text);  // decodes "%E8%8A%B1" in a URL
std::string sha256(const std::string& bytes);      // in hexadecimal digits

// The encryption of texts and numbers between the game and its servers. The game does not use this class, but has other
// code for the same encryption. So a mistake in either of them shows as soon as the game sends a request to the server.
class Cipher {
public:
    Cipher(const std::string& hexKey, const std::string& hexVector);

    // AES-256 in CBC mode, as Base64.
    std::string encrypt(const std::string& text) const;
    std::optional<std::string> decrypt(const std::string& text) const;  // nullopt for an invalid text

    // A number is encrypted together with its player's token. Otherwise another player could copy the encrypted number
    // into a request, and so get as many coins. decryptNumber() returns nullopt if the text has another player's token.
    std::string encryptNumber(long number, const std::string& token) const;
    std::optional<long> decryptNumber(const std::string& text, const std::string& token) const;

private:
    std::optional<std::string> encryptOrDecrypt(bool isEncrypting, const std::string& bytes) const;

    std::string _key, _vector;
};

}  // namespace server
