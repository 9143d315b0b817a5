#pragma once
#include "engine/base/Ref.h"
#include <deque>
#include <functional>
#include <string>
#include <vector>

// The external ranking service, Lobi, which answers in its own JSON (RankingAnswers.h), sometimes late or never. A new
// request for the entries of an account, or for those of a ranking, replaces a pending one of the same kind, whose
// callback is then never called.
class RankAPIService : public engine::Ref {
public:
    using Answer = std::function<void(const std::string& json)>;

    void presentRanking();  // opens the service's own screen
    void presentRanking(const std::string& rankingId);
    void sendRanking(const std::string& rankingId, int score, Answer onAnswer);
    void getRankingList(Answer onAnswer);  // the entries of this phone's account in all rankings
    void getRankingList(const std::string& userId, Answer onAnswer);
    void getRankingDetail(const std::string& rankingId, int count, Answer onAnswer);  // the highest entries
    // `count` entries around the player's.
    void getRankingDetailSelf(const std::string& rankingId, int count, Answer onAnswer);
    // Tells the player if the service refuses the name, and why: once for each name, as each visit to an event sends
    // it.
    void updateUserName(const std::string& name);
    // Also true if the service has refused the latest name.
    bool isUserNameChecked() const { return _isUserNameChecked; }

private:
    struct Request {
        enum Kind { OwnEntries, EntriesOfAccount, TopOfRanking, NeighboursInRanking } kind = OwnEntries;
        std::string id = {};  // the account's or the ranking's
        int count = 0;        // of entries
        // The answer contains the player's name, so requests with different names count as different.
        std::string userName = {};

        bool operator==(const Request&) const = default;
        void send(Answer onAnswer) const;
    };
    struct SentRequest {
        Request request;
        double sentAt;
        bool isOld() const;  // true: its answer is lost or out of date
    };
    // The requests of one kind. An answer does not say to which of them it belongs. So this also keeps earlier requests
    // whose answers may still come.
    struct Channel {
        Request current;
        std::vector<Answer> callbacks;       // for the current request
        std::deque<SentRequest> unanswered;  // also the current one; the oldest first
        bool isNextAnswerForCurrentRequest() const;
    };
    // `objection`: why the service refuses the name; "": the service accepts it.
    void onUserNameChecked(const std::string& name, const std::string& objection);
    void request(Channel& channel, Request request, Answer onAnswer);
    void sendCurrentRequest(Channel& channel);
    void onAnswered(Channel& channel, const std::string& json);

    Channel _entriesOfAccount, _entriesOfRanking;
    std::string _userName, _refusedName;
    bool _isUserNameChecked = false;
};
