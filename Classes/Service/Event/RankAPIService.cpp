#include "Service/Event/RankAPIService.h"
#include "Native/CommonNativeBridge.h"
#include "Native/LobiNativeBridge.h"
#include "engine/base/Clock.h"
#include "engine/base/Frame.h"
#include <algorithm>

namespace lobi = NativeExt::LobiNativeBridge;

void RankAPIService::presentRanking() { lobi::presentRanking(); }
void RankAPIService::presentRanking(const std::string& rankingId) { lobi::presentRanking(rankingId); }

void RankAPIService::sendRanking(const std::string& rankingId, int score, Answer onAnswer) {
    lobi::sendRanking(rankingId, score, std::move(onAnswer));
}
void RankAPIService::getRankingList(Answer onAnswer) {
    auto send = [](Answer answer) { lobi::getRankingList(answer); };
    request(_places, "own places", send, std::move(onAnswer));
}
void RankAPIService::getRankingList(const std::string& userId, Answer onAnswer) {
    auto send = [=](Answer answer) { lobi::getRankingList(userId, answer); };
    request(_places, "places of " + userId, send, std::move(onAnswer));
}
void RankAPIService::getRankingDetail(const std::string& rankingId, int count, Answer onAnswer) {
    auto send = [=](Answer answer) { lobi::getRankingDetail(rankingId, count, answer); };
    request(_lists, "top of " + rankingId, send, std::move(onAnswer));
}
void RankAPIService::getRankingDetailSelf(const std::string& rankingId, int count, Answer onAnswer) {
    auto send = [=](Answer answer) { lobi::getRankingDetailSelf(rankingId, count, answer); };
    request(_lists, "neighbours in " + rankingId, send, std::move(onAnswer));
}

// Sends the player's name to the ranking service, which may refuse the name. Shows the reason only once for each name,
// although the name is sent on each visit to an event.
void RankAPIService::updateUserName(const std::string& name) {
    _userName = name;
    _isUserNameSettled = false;
    lobi::updateUserName(name, engine::whileAlive(this, [this, name](const std::string& objection) {
                             _isUserNameSettled = true;
                             const bool isRefused = !objection.empty();
                             const bool wasRefusedBefore = _refusedName == name;
                             if (isRefused && !wasRefusedBefore) NativeExt::CommonNativeBridge::showMsgBox(objection);
                             _refusedName = isRefused ? name : "";
                         }));
}

bool RankAPIService::SentRequest::isOld() const {
    constexpr double maxSeconds = 120;
    return engine::deviceTime() - sentAt > maxSeconds;
}

// Sends a request to the ranking service. Each channel has one current request. A different request replaces it, and
// the earlier callbacks are never called.
void RankAPIService::request(Channel& channel, std::string description, std::function<void(Answer)> send,
                             Answer onAnswer) {
    std::erase_if(channel.unanswered, [](const SentRequest& sent) { return sent.isOld(); });  // their answers are lost
    description += " for " + _userName;  // the answer contains the name, so a request with another name is different
    const bool isSameAgain = channel.description == description;
    if (!isSameAgain) channel.callbacks.clear();
    channel.description = std::move(description);
    channel.send = std::move(send);
    channel.callbacks.push_back(std::move(onAnswer));  // earlier callbacks of the same request get the answer, too
    sendCurrentRequest(channel);
}

void RankAPIService::sendCurrentRequest(Channel& channel) {
    channel.unanswered.push_back({channel.description, engine::deviceTime()});
    channel.send(engine::whileAlive(this, [this, &channel](const std::string& json) { onAnswered(channel, json); }));
}

// Passes an answer on to the callbacks of the current request.
void RankAPIService::onAnswered(Channel& channel, const std::string& json) {
    // An answer does not tell which request it is for. While different requests are unanswered, this function ignores
    // the answer, and sends the current request again.
    const bool isForCurrentRequest = std::ranges::all_of(channel.unanswered, [&channel](const SentRequest& sent) {
        return sent.description == channel.description && !sent.isOld();
    });
    if (!channel.unanswered.empty()) channel.unanswered.pop_front();  // the oldest is answered first
    const bool isAwaited = !channel.callbacks.empty();
    if (!isAwaited) return;
    if (!isForCurrentRequest) {
        sendCurrentRequest(channel);
        return;
    }
    // Emptied before the calls, since a callback may send the next request.
    const std::vector<Answer> callbacks = std::exchange(channel.callbacks, {});
    for (const Answer& onAnswer : callbacks) engine::notify(onAnswer, json);
}
