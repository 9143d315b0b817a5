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
    request(_lists, "own places", send, std::move(onAnswer));
}
void RankAPIService::getRankingList(const std::string& userId, Answer onAnswer) {
    auto send = [=](Answer answer) { lobi::getRankingList(userId, answer); };
    request(_lists, "places of " + userId, send, std::move(onAnswer));
}
void RankAPIService::getRankingDetail(const std::string& rankingId, int count, Answer onAnswer) {
    auto send = [=](Answer answer) { lobi::getRankingDetail(rankingId, count, answer); };
    request(_details, "top of " + rankingId, send, std::move(onAnswer));
}
void RankAPIService::getRankingDetailSelf(const std::string& rankingId, int count, Answer onAnswer) {
    auto send = [=](Answer answer) { lobi::getRankingDetailSelf(rankingId, count, answer); };
    request(_details, "neighbours in " + rankingId, send, std::move(onAnswer));
}

void RankAPIService::updateUserName(const std::string& name) {
    _userName = name;
    _isUserNameSettled = false;
    auto onAnswer = [this, name](const std::string& objection) {
        _isUserNameSettled = true;
        const bool isRefused = !objection.empty(), wasRefusedBefore = _refusedName == name;
        _refusedName = isRefused ? name : "";
        if (isRefused && !wasRefusedBefore) NativeExt::CommonNativeBridge::showMsgBox(objection);
    };
    lobi::updateUserName(name, engine::whileAlive(this, onAnswer));
}

bool RankAPIService::SentRequest::isOld() const {
    constexpr double maxSeconds = 120;
    return engine::deviceTime() - sentAt > maxSeconds;
}

void RankAPIService::request(Channel& channel, std::string description, std::function<void(Answer)> send,
                             Answer onAnswer) {
    std::erase_if(channel.unanswered, [](const SentRequest& sent) { return sent.isOld(); });
    description += " for " + _userName;  // an answer from before a change of name belongs to another request
    const bool isRepeated = channel.description == description;
    if (!isRepeated) channel.callbacks.clear();
    channel.description = std::move(description);
    channel.send = std::move(send);
    channel.callbacks.push_back(std::move(onAnswer));
    sendCurrentRequest(channel);
}

void RankAPIService::sendCurrentRequest(Channel& channel) {
    channel.unanswered.push_back({channel.description, engine::deviceTime()});
    channel.send(engine::whileAlive(this, [this, &channel](const std::string& json) { receive(channel, json); }));
}

// Ignores an answer that may belong to an earlier, different request. Then sends the current request again, as its own
// answer may have been lost.
void RankAPIService::receive(Channel& channel, const std::string& json) {
    const bool isForCurrentRequest = std::ranges::all_of(channel.unanswered, [&channel](const SentRequest& sent) {
        return sent.description == channel.description && !sent.isOld();
    });
    if (!channel.unanswered.empty()) channel.unanswered.pop_front();
    const bool isAnsweredAlready = channel.callbacks.empty();
    if (isAnsweredAlready) return;
    if (!isForCurrentRequest) {
        sendCurrentRequest(channel);
        return;
    }
    // Emptied before the calls, since a callback may send the next request.
    const std::vector<Answer> callbacks = std::exchange(channel.callbacks, {});
    for (const Answer& onAnswer : callbacks) engine::notify(onAnswer, json);
}
