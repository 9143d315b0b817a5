#pragma once
#include "engine/base/Ref.h"
#include <deque>
#include <functional>
#include <string>
#include <vector>

// The ranking service outside the game. It answers in its own JSON: soon, late or never. A question takes the place of
// another one of its kind that still waits, and never gets that one's answer.
class RankAPIService : public engine::Ref {
public:
    using Answer = std::function<void(const std::string& json)>;

    void presentRanking();  // the service's own screen
    void presentRanking(const std::string& rankingId);
    void sendRanking(const std::string& rankingId, int score, Answer answered);
    void getRankingList(Answer answered);  // the player's places in all rankings
    void getRankingList(const std::string& userId, Answer answered);
    void getRankingDetail(const std::string& rankingId, int count, Answer answered);
    void getRankingDetailSelf(const std::string& rankingId, int count, Answer answered);
    void updateUserName(const std::string& name);  // what the service has against a name is shown to the player

private:
    // The questions of one kind. Their answers come in order, and do not tell what was asked.
    struct Line {
        std::string question;
        std::function<void(Answer)> send;
        std::vector<Answer> waiting;         // for the answer to that question
        std::deque<std::string> unanswered;  // all that went out, oldest first
        double lastSent = 0;
    };
    void ask(Line& line, std::string question, std::function<void(Answer)> send, Answer answered);
    void send(Line& line);
    void receive(Line& line, const std::string& json);

    Line _lists, _details;
};
