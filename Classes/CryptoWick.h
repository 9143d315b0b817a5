#pragma once
#include "engine/io/Files.h"

// AES-256 in CBC mode with standard padding. Key (32 bytes) and initialisation vector (16) are hexadecimal texts.
namespace CryptoWick {

std::optional<engine::Bytes> hexStringToBinary(const std::string& hex);

// Nothing when the key or vector is of the wrong length, or when the data is damaged or was encrypted otherwise.
std::optional<engine::Bytes> encryptAES_256_CBC(const engine::Bytes& data, const std::string& key,
                                                const std::string& iv);
std::optional<engine::Bytes> decryptAES_256_CBC(const engine::Bytes& data, const std::string& key,
                                                const std::string& iv);

}  // namespace CryptoWick
