#include "Native/LobiNativeBridge.h"
#include "engine/platform/Java.h"

using engine::javaCall;

namespace NativeExt::LobiNativeBridge {

static Answer onScoreSent, onRankingList, onRankingDetail, onNameUpdated;

void presentRanking() { javaCall("presentRanking"); }
void presentRanking(const std::string& rankingId) { javaCall("presentRanking", rankingId); }

void getRankingList(Answer answer) {
    onRankingList = std::move(answer);
    javaCall("getRankingList");
}
void getRankingList(const std::string& userId, Answer answer) {
    onRankingList = std::move(answer);
    javaCall("getUserRankingList", userId);
}
void sendRanking(const std::string& rankingId, std::int64_t score, Answer answer) {
    onScoreSent = std::move(answer);
    javaCall("sendRanking", rankingId, score);
}
void getRankingDetail(const std::string& rankingId, int count, Answer answer) {
    onRankingDetail = std::move(answer);
    javaCall("getRankingDetail", rankingId, count);
}
void getRankingDetailSelf(const std::string& rankingId, int count, Answer answer) {
    onRankingDetail = std::move(answer);
    javaCall("getRankingDetailSelf", rankingId, count);
}
void updateUserName(const std::string& name, Answer answer) {
    onNameUpdated = std::move(answer);
    javaCall("updateUserName", name);
}

void cbSendRanking(const std::string& text) { runOnce(onScoreSent, text); }
// The next two must report every answer, however late: RankAPIService counts them to match them with its requests.
void cbGetRankingList(const std::string& text) { runAndKeep(onRankingList, text); }
void cbGetRankingDetail(const std::string& text) { runAndKeep(onRankingDetail, text); }
void cbUpdateUserName(const std::string& text) { runOnce(onNameUpdated, text); }

}  // namespace NativeExt::LobiNativeBridge
