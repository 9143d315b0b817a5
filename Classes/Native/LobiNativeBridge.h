#pragma once
#include "Native/Callback.h"
#include <string>

// Lobi, an external service that ranks an event's players. Each type of request has one callback, which receives the
// answer as JSON.
namespace NativeExt::LobiNativeBridge {

using Answer = Callback<const std::string&>;

void presentRanking();  // Lobi's own page with all rankings
void presentRanking(const std::string& rankingId);
void getRankingList(Answer answer);                             // the player's rank in each ranking
void getRankingList(const std::string& userId, Answer answer);  // the ranks of another account
void sendRanking(const std::string& rankingId, std::int64_t score, Answer answer);
void getRankingDetail(const std::string& rankingId, int count, Answer answer);  // the best `count` players
// The players just above and below this one.
void getRankingDetailSelf(const std::string& rankingId, int count, Answer answer);
void updateUserName(const std::string& name, Answer answer);

// Called by the Java side, with the service's answers.
void cbSendRanking(const std::string& text);
void cbGetRankingList(const std::string& text);
void cbGetRankingDetail(const std::string& text);
void cbUpdateUserName(const std::string& text);

}  // namespace NativeExt::LobiNativeBridge
