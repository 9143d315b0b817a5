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
    void sendRanking(const std::string& rankingId, int score, Answer onAnswer);
    void getRankingList(Answer onAnswer);  // the places of this phone's account in all rankings
    void getRankingList(const std::string& userId, Answer onAnswer);
    void getRankingDetail(const std::string& rankingId, int count, Answer onAnswer);
    void getRankingDetailSelf(const std::string& rankingId, int count, Answer onAnswer);
    // Each visit to an event sends the name. If the service refuses it, the player is told why, once.
    void updateUserName(const std::string& name);
    bool isUserNameSettled() const { return _isUserNameSettled; }  // the last name was accepted or refused

private:
    struct SentRequest {
        std::string description;
        double sentAt;
        bool isOld() const;  // sent so long ago that the answer must be lost, or out of date
    };
    // The requests of one kind. Their answers arrive in order, but do not say which request they belong to.
    struct Channel {
        std::string description;  // of the current request
        std::function<void(Answer)> send;
        std::vector<Answer> callbacks;       // for the current request
        std::deque<SentRequest> unanswered;  // oldest first
    };
    void request(Channel& channel, std::string description, std::function<void(Answer)> send, Answer onAnswer);
    void sendCurrentRequest(Channel& channel);
    void receive(Channel& channel, const std::string& json);

    Channel _lists, _details;
    std::string _userName, _refusedName;
    bool _isUserNameSettled = false;
};
