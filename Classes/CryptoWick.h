#pragma once
#include "engine/io/Files.h"

// AES-256 in CBC mode with PKCS#7 padding. The key (32 bytes) and the initialisation vector (16 bytes) are hexadecimal
// texts.
namespace CryptoWick {

// nullopt if the text has characters that are no hexadecimal digits. Of an odd number of digits, the last one is
// ignored.
std::optional<engine::Bytes> hexStringToBinary(const std::string& hex);

// nullopt if the key or the IV has the wrong length, the data is damaged, or was encrypted with another key.
std::optional<engine::Bytes> encryptAES_256_CBC(const engine::Bytes& data, const std::string& key,
                                                const std::string& iv);
std::optional<engine::Bytes> decryptAES_256_CBC(const engine::Bytes& data, const std::string& key,
                                                const std::string& iv);

}  // namespace CryptoWick
