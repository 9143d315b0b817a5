#pragma once
#include <map>
#include <optional>
#include <string>

namespace server {

using Fields = std::map<std::string, std::string>;

// Reads "a=1&b=%E8%8A%B1", as it stands in an address or in what is posted.
Fields readForm(const std::string& text);
std::string fromPercent(const std::string& text);
std::string sha256(const std::string& bytes);  // in hexadecimal digits

// How texts and numbers are protected on their way between the game and its servers. The two sides have this in common
// and no code, so that a mistake of one is noticed by the other.
class Cipher {
public:
    Cipher(const std::string& hexKey, const std::string& hexVector);

    // AES-256 in CBC mode, written in Base64.
    std::string encrypt(const std::string& text) const;
    std::optional<std::string> decrypt(const std::string& text) const;

    // A number together with its player's token, so that no other player can use it.
    std::string protect(long number, const std::string& token) const;
    std::optional<long> number(const std::string& text, const std::string& token) const;

private:
    std::optional<std::string> run(bool encrypting, const std::string& bytes) const;

    std::string _key, _vector;
};

}  // namespace server
