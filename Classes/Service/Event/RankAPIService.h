#pragma once
#include "engine/base/Ref.h"
#include <deque>
#include <functional>
#include <string>
#include <vector>

// The external ranking service, Lobi. It answers in its own JSON (RankingAnswers.h), sometimes late or never. An entry
// is an account's rank and score in a ranking. There are two kinds of requests: for the entries of an account, and for
// the entries of a ranking. A new request replaces a pending request of the same kind, whose callback is then never
// called.
class RankAPIService : public engine::Ref {
public:
    using Answer = std::function<void(const std::string& json)>;

    void presentRanking();                              // opens the ranking service's own screen
    void presentRanking(const std::string& rankingId);  // opens the service's own screen of this ranking
    void sendRanking(const std::string& rankingId, int score, Answer onAnswer);  // sends the player's score
    void getRankingList(Answer onAnswer);  // requests the entries of this phone's account in all rankings
    void getRankingList(const std::string& userId, Answer onAnswer);  // requests the entries of another account
    void getRankingDetail(const std::string& rankingId, int count, Answer onAnswer);  // requests the highest entries
    // Requests `count` entries around the player's entry.
    void getRankingDetailSelf(const std::string& rankingId, int count, Answer onAnswer);
    // If the service refuses the name, the player is told why, once for each name.
    void updateUserName(const std::string& name);                  // sends the player's name to the service
    bool isUserNameChecked() const { return _isUserNameChecked; }  // whether the last name was accepted or refused

private:
    struct Request {
        enum Kind { OwnEntries, EntriesOfAccount, TopOfRanking, NeighboursInRanking } kind = OwnEntries;
        std::string id = {};        // the account's or the ranking's id
        int count = 0;              // how many entries of the ranking are requested
        std::string userName = {};  // the player's name, which the answer contains

        bool operator==(const Request&) const = default;
        void send(Answer onAnswer) const;
    };
    struct SentRequest {
        Request request;
        double sentAt;
        bool isOld() const;  // whether the request was sent minutes ago, so that its answer is lost or out of date
    };
    // The requests of one kind. Only the answer to the current request is passed on. But an answer does not say to
    // which request it belongs. So this also keeps the earlier requests whose answers may still come.
    struct Channel {
        Request current;
        std::vector<Answer> callbacks;       // receive the answer to the current request
        std::deque<SentRequest> unanswered;  // all requests without an answer, also the current one, the oldest first
        bool isNextAnswerForCurrentRequest() const;  // false: it may also be for an earlier one
    };
    // Called when the service has accepted the name, or refused it with an objection.
    void onUserNameChecked(const std::string& name, const std::string& objection);
    void request(Channel& channel, Request request, Answer onAnswer);  // replaces the channel's current request
    void sendCurrentRequest(Channel& channel);  // sends the channel's current request, which may have been sent before
    // Ignores an answer that may be for an earlier request.
    void onAnswered(Channel& channel, const std::string& json);  // calls the callbacks of the current request

    Channel _entriesOfAccount, _entriesOfRanking;
    std::string _userName, _refusedName;
    bool _isUserNameChecked = false;
};
