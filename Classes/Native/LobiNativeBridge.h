#pragma once
#include "Native/Callback.h"
#include <string>

// The external ranking service. Each type of request has one callback, which gets the service's answer as JSON.
namespace NativeExt::LobiNativeBridge {

using Answer = Callback<const std::string&>;

void presentRanking();
void presentRanking(const std::string& rankingId);
void getRankingList(Answer answer);
void getRankingList(const std::string& userId, Answer answer);
void sendRanking(const std::string& rankingId, std::int64_t score, Answer answer);
void getRankingDetail(const std::string& rankingId, int count, Answer answer);
void getRankingDetailSelf(const std::string& rankingId, int count, Answer answer);
void updateUserName(const std::string& name, Answer answer);

void cbSendRanking(const std::string& text);
void cbGetRankingList(const std::string& text);
void cbGetRankingDetail(const std::string& text);
void cbUpdateUserName(const std::string& text);

}  // namespace NativeExt::LobiNativeBridge
