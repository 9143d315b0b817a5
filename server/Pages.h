#pragma once
#include "server/Cipher.h"

namespace server {

// What opens in the browser, such as "policy". Nothing when there is no such page.
std::optional<std::string> answerPage(const std::string& name);

// An advertisement for one of the game's ad spots, and what it leads to on this `host`: its picture, one of the game's
// assets, and the addresses that count who saw and who tapped it.
std::string answerAd(const std::string& zone, const std::string& host);
std::optional<std::string> answerAdFile(const std::string& name, const std::string& assets);

}  // namespace server
