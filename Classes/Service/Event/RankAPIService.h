#pragma once
#include "engine/base/Ref.h"
#include <deque>
#include <functional>
#include <string>
#include <vector>

// The external ranking service, Lobi. It answers in its own JSON (RankingAnswers.h), sometimes late or never. There are
// two kinds of requests: for the places of an account, and for a list of places. A new request replaces a pending
// request of the same kind, whose callback is then never called.
class RankAPIService : public engine::Ref {
public:
    using Answer = std::function<void(const std::string& json)>;

    void presentRanking();                              // opens the ranking service's own screen
    void presentRanking(const std::string& rankingId);  // opens the service's own screen of this ranking
    void sendRanking(const std::string& rankingId, int score, Answer onAnswer);  // sends the player's score
    void getRankingList(Answer onAnswer);  // requests the places of this phone's account in all rankings
    void getRankingList(const std::string& userId, Answer onAnswer);  // requests the places of another account
    void getRankingDetail(const std::string& rankingId, int count, Answer onAnswer);  // requests the highest places
    // Requests `count` places around the player's place.
    void getRankingDetailSelf(const std::string& rankingId, int count, Answer onAnswer);
    // If the service refuses the name, the player is told why, once for each name.
    void updateUserName(const std::string& name);                  // sends the player's name to the service
    bool isUserNameSettled() const { return _isUserNameSettled; }  // whether the last name was accepted or refused

private:
    struct SentRequest {
        std::string description;
        double sentAt;
        bool isOld() const;  // whether the request is so old that its answer must be lost
    };
    // The requests of one kind. The service answers them in order, but does not say which request an answer belongs to.
    struct Channel {
        std::string description;             // tells the current request from earlier requests
        std::function<void(Answer)> send;    // sends the current request
        std::vector<Answer> callbacks;       // receive the answer to the current request
        std::deque<SentRequest> unanswered;  // all requests without an answer, the oldest first
    };
    // Sends this request, which replaces the channel's current request.
    void request(Channel& channel, std::string description, std::function<void(Answer)> send, Answer onAnswer);
    void sendCurrentRequest(Channel& channel);  // sends the channel's current request, which may have been sent before
    // Ignores an answer that may be for an earlier request.
    void onAnswered(Channel& channel, const std::string& json);  // calls the callbacks of the current request

    Channel _places, _lists;
    std::string _userName, _refusedName;
    bool _isUserNameSettled = false;
};
