#pragma once
#include "server/Cipher.h"

namespace server {

// A web page that the game opens, such as "policy"; nullopt for an unknown name.
std::optional<std::string> answerPage(const std::string& name);

// Describes an ad for one of the game's ad zones: its texts, and the URLs of its picture, its page, and of what the
// game calls when the player sees or taps it. `host` is this server.
std::string answerAd(const std::string& zone, const std::string& host);
// Answers a request for one of these URLs, except for the page.
std::optional<std::string> answerAdFile(const std::string& name, const std::string& assets);

}  // namespace server
