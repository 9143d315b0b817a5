#pragma once
#include "server/Cipher.h"

namespace server {

// A web page of the game, such as "policy"; nullopt: unknown.
std::optional<std::string> answerPage(const std::string& name);

// The texts of an ad, and the URLs of its picture, of the advertised page, and for reporting that the player has seen
// or tapped it. `host` is this server.
std::string answerAd(const std::string& zone, const std::string& host);
// A picture, an ad that is a whole web page, or the answer to a report that an ad was seen or tapped; nullopt: unknown.
std::optional<std::string> answerAdFile(const std::string& name, const std::string& assets);

}  // namespace server
