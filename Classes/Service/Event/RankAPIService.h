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
    // Sends the player's name to the ranking service. If the service refuses the name, tells the player why, once for
    // each name.
    void updateUserName(const std::string& name);
    // Whether the service has accepted or refused the latest name yet.
    bool isUserNameChecked() const { return _isUserNameChecked; }

private:
    struct Request {
        enum Kind { OwnEntries, EntriesOfAccount, TopOfRanking, NeighboursInRanking } kind = OwnEntries;
        std::string id = {};  // the account's or the ranking's id
        int count = 0;        // how many entries of the ranking are requested
        // The player's name when the request was made. The answer contains this name, so requests with different names
        // count as different.
        std::string userName = {};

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
    // Called with the service's answer about the name. `objection` tells why the service refuses the name; "": it
    // accepts the name.
    void onUserNameChecked(const std::string& name, const std::string& objection);
    // Sends this request. If the channel's earlier request asked for something else, the answer to it is ignored from
    // now on.
    void request(Channel& channel, Request request, Answer onAnswer);
    void sendCurrentRequest(Channel& channel);  // sends the channel's current request, which may have been sent before
    // Passes the answer to the callbacks of the current request. But if the answer may be for an earlier request,
    // ignores it, and sends the current request again.
    void onAnswered(Channel& channel, const std::string& json);

    Channel _entriesOfAccount, _entriesOfRanking;
    std::string _userName, _refusedName;
    bool _isUserNameChecked = false;
};
