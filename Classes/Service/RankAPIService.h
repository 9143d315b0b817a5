#pragma once
#include "engine/base/Ref.h"
#include <deque>
#include <functional>
#include <string>

// The ranking service outside the game. It answers in its own JSON; an empty text means that it did not. Its answers do
// not tell what was asked, so that questions of one kind wait for each other.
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
    struct Question {
        std::function<void(Answer)> ask;
        Answer answered;
        int number = 0;  // of those that were asked
    };
    using Line = std::deque<Question>;  // the first one has been asked
    void ask(Line& line, Question question);
    void askNext(Line& line);

    Line _scores, _lists, _details;
    int _asked = 0;
};
