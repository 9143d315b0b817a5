#pragma once
#include "server/Cipher.h"

namespace server {

// A web page that the game opens, such as "policy"; nullopt for an unknown name.
std::optional<std::string> answerPage(const std::string& name);

// An ad for one of the game's ad zones, and the files on this `host` that it refers to: its picture, which is one of
// the game's assets, and the URLs that count views and taps.
std::string answerAd(const std::string& zone, const std::string& host);
std::optional<std::string> answerAdFile(const std::string& name, const std::string& assets);

}  // namespace server
