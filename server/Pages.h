#pragma once
#include "server/Cipher.h"

namespace server {

// A web page that the game opens, such as "policy"; nullopt for an unknown name.
std::optional<std::string> answerPage(const std::string& name);

// For one of the game's ad zones. The answer has the ad's texts and several URLs: of its picture, of the advertised
// page, and for reporting that the player has seen or tapped the ad. `host` is this server.
std::string answerAd(const std::string& zone, const std::string& host);
// For the game's other requests about ads: for a picture, for an ad that is a whole web page, and the reports that the
// player has seen or tapped an ad. Returns nullopt for an unknown name.
std::optional<std::string> answerAdFile(const std::string& name, const std::string& assets);

}  // namespace server
