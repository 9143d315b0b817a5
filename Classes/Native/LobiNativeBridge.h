#pragma once
#include "Native/Callback.h"
#include <string>

// The external ranking service. Each type of request has one callback, which receives the service's answer as JSON.
namespace NativeExt::LobiNativeBridge {

using Answer = Callback<const std::string&>;

void presentRanking();
void presentRanking(const std::string& rankingId);
void getRankingList(Answer answer);                             // this phone's places in all rankings
void getRankingList(const std::string& userId, Answer answer);  // another account's places
void sendRanking(const std::string& rankingId, std::int64_t score, Answer answer);
void getRankingDetail(const std::string& rankingId, int count, Answer answer);      // the highest places
void getRankingDetailSelf(const std::string& rankingId, int count, Answer answer);  // the places around the player's
void updateUserName(const std::string& name, Answer answer);

// The Java side calls these.
void cbSendRanking(const std::string& text);
void cbGetRankingList(const std::string& text);
void cbGetRankingDetail(const std::string& text);
void cbUpdateUserName(const std::string& text);

}  // namespace NativeExt::LobiNativeBridge
