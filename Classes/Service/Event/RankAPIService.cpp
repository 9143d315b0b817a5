#include "Service/Event/RankAPIService.h"
#include "Native/CommonNativeBridge.h"
#include "Native/LobiNativeBridge.h"
#include "engine/base/Clock.h"
#include "engine/base/Frame.h"
#include <algorithm>

namespace lobi = NativeExt::LobiNativeBridge;

void RankAPIService::presentRanking() { lobi::presentRanking(); }
void RankAPIService::presentRanking(const std::string& rankingId) { lobi::presentRanking(rankingId); }

void RankAPIService::sendRanking(const std::string& rankingId, int score, Answer answered) {
    lobi::sendRanking(rankingId, score, std::move(answered));
}
void RankAPIService::getRankingList(Answer answered) {
    auto send = [](Answer answer) { lobi::getRankingList(answer); };
    ask(_lists, "own places", send, std::move(answered));
}
void RankAPIService::getRankingList(const std::string& userId, Answer answered) {
    auto send = [=](Answer answer) { lobi::getRankingList(userId, answer); };
    ask(_lists, "places of " + userId, send, std::move(answered));
}
void RankAPIService::getRankingDetail(const std::string& rankingId, int count, Answer answered) {
    auto send = [=](Answer answer) { lobi::getRankingDetail(rankingId, count, answer); };
    ask(_details, "top of " + rankingId, send, std::move(answered));
}
void RankAPIService::getRankingDetailSelf(const std::string& rankingId, int count, Answer answered) {
    auto send = [=](Answer answer) { lobi::getRankingDetailSelf(rankingId, count, answer); };
    ask(_details, "neighbours in " + rankingId, send, std::move(answered));
}

void RankAPIService::updateUserName(const std::string& name) {
    _userName = name;
    _hasUserName = false;
    auto hear = [this, name](const std::string& objection) {
        _hasUserName = true;
        const std::string before = std::exchange(_refusedName, objection.empty() ? "" : name);
        if (!objection.empty() && before != name) NativeExt::CommonNativeBridge::showMsgBox(objection);
    };
    lobi::updateUserName(name, engine::whileAlive(this, hear));
}

bool RankAPIService::Sent::isOld() const { return engine::deviceTime() - at > 120; }

void RankAPIService::ask(Line& line, std::string question, std::function<void(Answer)> send, Answer answered) {
    std::erase_if(line.unanswered, [](auto& sent) { return sent.isOld(); });
    question += " for " + _userName;  // after a change of name, older answers do not count
    if (line.question != question) line.waiting.clear();
    line.question = std::move(question);
    line.send = std::move(send);
    line.waiting.push_back(std::move(answered));
    this->send(line);
}

void RankAPIService::send(Line& line) {
    line.unanswered.push_back({line.question, engine::deviceTime()});
    line.send(engine::whileAlive(this, [this, &line](const std::string& json) { receive(line, json); }));
}

// Discards an answer that may belong to an earlier, different request, and asks again in case that one's was lost.
void RankAPIService::receive(Line& line, const std::string& json) {
    bool isCertain = std::ranges::all_of(
        line.unanswered, [&line](auto& sent) { return sent.question == line.question && !sent.isOld(); });
    if (!line.unanswered.empty()) line.unanswered.pop_front();
    if (line.waiting.empty()) return;  // a late answer
    if (!isCertain) return send(line);
    for (const Answer& answered : std::exchange(line.waiting, {})) engine::notify(answered, json);
}
