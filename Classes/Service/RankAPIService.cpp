#include "Service/RankAPIService.h"
#include "Native/CommonNativeBridge.h"
#include "Native/LobiNativeBridge.h"
#include "engine/base/Frame.h"

namespace lobi = NativeExt::LobiNativeBridge;

void RankAPIService::presentRanking() { lobi::presentRanking(); }
void RankAPIService::presentRanking(const std::string& rankingId) { lobi::presentRanking(rankingId); }

void RankAPIService::sendRanking(const std::string& rankingId, int score, Answer answered) {
    ask(_scores, {[=](Answer answer) { lobi::sendRanking(rankingId, score, answer); }, std::move(answered)});
}
void RankAPIService::getRankingList(Answer answered) {
    ask(_lists, {[](Answer answer) { lobi::getRankingList(answer); }, std::move(answered)});
}
void RankAPIService::getRankingList(const std::string& userId, Answer answered) {
    ask(_lists, {[=](Answer answer) { lobi::getRankingList(userId, answer); }, std::move(answered)});
}
void RankAPIService::getRankingDetail(const std::string& rankingId, int count, Answer answered) {
    ask(_details, {[=](Answer answer) { lobi::getRankingDetail(rankingId, count, answer); }, std::move(answered)});
}
void RankAPIService::getRankingDetailSelf(const std::string& rankingId, int count, Answer answered) {
    ask(_details, {[=](Answer answer) { lobi::getRankingDetailSelf(rankingId, count, answer); }, std::move(answered)});
}

void RankAPIService::updateUserName(const std::string& name) {
    lobi::updateUserName(name, [](const std::string& objection) {
        if (!objection.empty()) NativeExt::CommonNativeBridge::showMsgBox(objection);
    });
}

void RankAPIService::ask(Line& line, Question question) {
    line.push_back(std::move(question));
    if (line.size() == 1) askNext(line);
}

void RankAPIService::askNext(Line& line) {
    if (line.empty()) return;
    constexpr float patience = 15;
    auto answered = engine::whileAlive(this, [this, &line, number = ++_asked](const std::string& json) {
        if (line.empty() || line.front().number != number) return;  // too late
        auto receive = std::move(line.front().answered);
        line.pop_front();
        askNext(line);
        if (receive) receive(json);
    });
    line.front().number = _asked;
    engine::postAfter(patience, [answered] { answered(""); });
    line.front().ask(answered);
}
