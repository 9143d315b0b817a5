#include "Native/LobiNativeBridge.h"
#include "engine/platform/Java.h"

using engine::javaCall;

namespace NativeExt::LobiNativeBridge {

static Answer whenSent, whenListed, whenDetailed, whenRenamed;

void presentRanking() { javaCall("presentRanking"); }
void presentRanking(const std::string& rankingId) { javaCall("presentRanking", rankingId); }

void getRankingList(Answer answer) {
    whenListed = std::move(answer);
    javaCall("getRankingList");
}
void getRankingList(const std::string& userId, Answer answer) {
    whenListed = std::move(answer);
    javaCall("getUserRankingList", userId);
}
void sendRanking(const std::string& rankingId, std::int64_t score, Answer answer) {
    whenSent = std::move(answer);
    javaCall("sendRanking", rankingId, score);
}
void getRankingDetail(const std::string& rankingId, int count, Answer answer) {
    whenDetailed = std::move(answer);
    javaCall("getRankingDetail", rankingId, count);
}
void getRankingDetailSelf(const std::string& rankingId, int count, Answer answer) {
    whenDetailed = std::move(answer);
    javaCall("getRankingDetailSelf", rankingId, count);
}
void updateUserName(const std::string& name, Answer answer) {
    whenRenamed = std::move(answer);
    javaCall("updateUserName", name);
}

void cbSendRanking(const std::string& text) { runOnce(whenSent, text); }
// These two count late answers too, and so know which question an answer belongs to.
void cbGetRankingList(const std::string& text) { runAndKeep(whenListed, text); }
void cbGetRankingDetail(const std::string& text) { runAndKeep(whenDetailed, text); }
void cbUpdateUserName(const std::string& text) { runOnce(whenRenamed, text); }

}  // namespace NativeExt::LobiNativeBridge
