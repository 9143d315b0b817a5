#pragma once
#include "engine/base/Ref.h"
#include <deque>
#include <functional>
#include <string>
#include <vector>

// The external ranking service. It answers in its own JSON: soon, late or never. A request replaces a pending one of
// the same kind, and never receives that one's answer.
class RankAPIService : public engine::Ref {
public:
    using Answer = std::function<void(const std::string& json)>;

    void presentRanking();  // opens the service's own screen
    void presentRanking(const std::string& rankingId);
    void sendRanking(const std::string& rankingId, int score, Answer answered);
    void getRankingList(Answer answered);  // the player's ranks in all rankings
    void getRankingList(const std::string& userId, Answer answered);
    void getRankingDetail(const std::string& rankingId, int count, Answer answered);
    void getRankingDetailSelf(const std::string& rankingId, int count, Answer answered);
    // Each visit to an event sends the name. If the service refuses it, the player is told why, once.
    void updateUserName(const std::string& name);
    bool hasUserName() const { return _hasUserName; }  // it has answered to the last name

private:
    // The requests of one kind. Their answers arrive in order, but do not say which request they belong to.
    struct Sent {
        std::string question;
        double at;
        bool isOld() const;  // the answer is lost, or was under way while the phone slept, and an event may have ended
    };
    struct Line {
        std::string question;
        std::function<void(Answer)> send;
        std::vector<Answer> waiting;  // the callbacks for the current request
        std::deque<Sent> unanswered;  // the requests sent, oldest first
    };
    void ask(Line& line, std::string question, std::function<void(Answer)> send, Answer answered);
    void send(Line& line);
    void receive(Line& line, const std::string& json);

    Line _lists, _details;
    std::string _userName, _refusedName;
    bool _hasUserName = false;
};
