#pragma once
#include "engine/io/Files.h"

// AES-256 in CBC mode with standard padding. Key (32 bytes) and initialisation vector (16) are hexadecimal texts.
namespace CryptoWick {

// A last digit without a partner is left out. Returns nullopt when a pair is not hexadecimal.
std::optional<engine::Bytes> hexStringToBinary(const std::string& hex);

// Both return nullopt when the key or IV has the wrong length; decrypting also does when the data is damaged or was
// encrypted with another key.
std::optional<engine::Bytes> encryptAES_256_CBC(const engine::Bytes& data, const std::string& key,
                                                const std::string& iv);
std::optional<engine::Bytes> decryptAES_256_CBC(const engine::Bytes& data, const std::string& key,
                                                const std::string& iv);

}  // namespace CryptoWick
