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
    request(_entriesOfAccount, {.kind = Request::OwnEntries}, std::move(onAnswer));
}
void RankAPIService::getRankingList(const std::string& userId, Answer onAnswer) {
    request(_entriesOfAccount, {.kind = Request::EntriesOfAccount, .id = userId}, std::move(onAnswer));
}
void RankAPIService::getRankingDetail(const std::string& rankingId, int count, Answer onAnswer) {
    request(_entriesOfRanking, {.kind = Request::TopOfRanking, .id = rankingId, .count = count}, std::move(onAnswer));
}
void RankAPIService::getRankingDetailSelf(const std::string& rankingId, int count, Answer onAnswer) {
    request(_entriesOfRanking, {.kind = Request::NeighboursInRanking, .id = rankingId, .count = count},
            std::move(onAnswer));
}

void RankAPIService::Request::send(Answer onAnswer) const {
    switch (kind) {
    case OwnEntries: lobi::getRankingList(std::move(onAnswer)); break;
    case EntriesOfAccount: lobi::getRankingList(id, std::move(onAnswer)); break;
    case TopOfRanking: lobi::getRankingDetail(id, count, std::move(onAnswer)); break;
    case NeighboursInRanking: lobi::getRankingDetailSelf(id, count, std::move(onAnswer)); break;
    }
}

void RankAPIService::updateUserName(const std::string& name) {
    _userName = name;
    _isUserNameChecked = false;
    auto onChecked = [this, name](const std::string& objection) { onUserNameChecked(name, objection); };
    lobi::updateUserName(name, engine::whileAlive(this, onChecked));
}

void RankAPIService::onUserNameChecked(const std::string& name, const std::string& objection) {
    _isUserNameChecked = true;
    const bool isRefused = !objection.empty();
    const bool wasRefusedBefore = _refusedName == name;
    if (isRefused && !wasRefusedBefore) NativeExt::CommonNativeBridge::showMsgBox(objection);
    _refusedName = isRefused ? name : "";
}

bool RankAPIService::SentRequest::isOld() const {
    constexpr double maxSeconds = 120;
    return engine::deviceTime() - sentAt > maxSeconds;
}

// Asks the ranking service for the entries of a ranking or of an account. Each of these two kinds has a channel with
// one current request. A new request replaces it, and the old callbacks are never called. But if the new request is the
// same as the old one, the callbacks of both get the answer.
void RankAPIService::request(Channel& channel, Request request, Answer onAnswer) {
    request.userName = _userName;
    if (request != channel.current) channel.callbacks.clear();
    channel.current = std::move(request);
    channel.callbacks.push_back(std::move(onAnswer));
    // `unanswered` has earlier requests, as their answers may still come, and must not be taken for this one's. The
    // answers to old ones are no longer expected.
    std::erase_if(channel.unanswered, [](const SentRequest& sent) { return sent.isOld(); });
    sendCurrentRequest(channel);
}

void RankAPIService::sendCurrentRequest(Channel& channel) {
    channel.unanswered.push_back({channel.current, engine::deviceTime()});
    channel.current.send(
        engine::whileAlive(this, [this, &channel](const std::string& json) { onAnswered(channel, json); }));
}

// Answers may get lost, so the next one can belong to any unanswered request.
bool RankAPIService::Channel::isNextAnswerForCurrentRequest() const {
    return std::ranges::all_of(unanswered, [this](const SentRequest& sent) {
        // An answer may be delayed while the phone sleeps. Such an old answer may have the rank from before an event's
        // end, which must not count as the final rank.
        return sent.request == current && !sent.isOld();
    });
}

// Called with each answer of the ranking service, which does not say to which request it belongs. If it can only belong
// to the current one, the callers get it. Otherwise, it is ignored, and the service is asked again.
void RankAPIService::onAnswered(Channel& channel, const std::string& json) {
    const bool isForCurrentRequest = channel.isNextAnswerForCurrentRequest();
    if (!channel.unanswered.empty()) channel.unanswered.pop_front();  // the oldest is answered first
    if (channel.callbacks.empty()) return;  // no caller is waiting: the current request already has its answer
    // The service does not say which request it answers. If this answer may belong to an earlier one, it is not used.
    // But perhaps it was the current request's, and no other would follow. So the current request is sent again.
    if (!isForCurrentRequest) {
        sendCurrentRequest(channel);
        return;
    }
    // Emptied before the calls, since a callback may send the next request.
    const std::vector<Answer> callbacks = std::exchange(channel.callbacks, {});
    for (const Answer& onAnswer : callbacks) engine::notify(onAnswer, json);
}
