#pragma once
#include "DataModel/Game/UpdateVideoLimitEntity.h"
#include "GameManager.h"
#include "engine/base/Ref.h"

namespace engine {
struct HttpResponse;
}

// Several small topics: the server's time and maintenance, what begins anew each day, reviews of the game, the state of
// the reward videos, notifications on the phone, and analytics.
class CommonService : public engine::Ref {
public:
    // ---- The start of the game, and changes of scene ----
    bool hasServerTime() const { return _hasServerTime; }
    // `difference`: how many seconds the server's clock is ahead of the device's
    void onGetServerTime(bool isKnown, std::int64_t difference);  // isKnown: whether the server has told it
    // The game restarts when it was started long ago, or when there is new data. While the server cannot be reached, it
    // cannot restart, and this stays true.
    bool shouldStartOver() const;                       // whether the game has to restart, without any loss of progress
    void setStartOverDue() { _isStartOverDue = true; }  // the game restarts at the next change of scene
    void onStartPlaying();                              // call at the game's start, and after each return to the app
    void onExecSceneTransition();                       // call before each change of scene: saves everything
    bool getInBgFlg() const { return _isInBackground; }                         // true: the app is not visible
    void setInBgFlg(bool isInBackground) { _isInBackground = isInBackground; }  // true: the app is not visible
    const std::string& getCurrScreenName() const { return _screen; }            // names the screen, for the log
    void setCurrScreenName(const std::string& screen) { _screen = screen; }     // names the screen, for the log

    bool showsReviewPopup = false;  // whether the next board asks the player for a review; decided at each goal

    // ---- Requests in the background ----
    // The screens ask for the results when the scene changes. Only the end of maintenance sends an event. `checked` is
    // always called, even if the server does not answer.
    void checkMaintainanceStatus(std::function<void()> checked = {});  // asks whether the server is under maintenance
    bool isOnline() const { return _isOnline; }                        // whether the server answered the last check
    float getAnswerTime() const { return _answerTime; }  // how many seconds the last check took; 0: no answer
    bool getShouldShowMaintainanceUI() const { return _isMaintenance; }  // whether the server is under maintenance
    void checkMasterVersion(std::function<void()> checked);              // asks for newer master data
    // Asks for newer master data, unless the last check was less than `interval` seconds ago. `checked` is called in
    // any case.
    void checkMasterVersionIfDue(std::int64_t interval, std::function<void()> checked = {});
    bool getShouldUpdateMasterData() const { return _isMasterOutdated; }  // whether the server has newer master data
    bool checkVersionUp() const;    // whether the app was updated since the last start
    void replaseLocalAppVersion();  // stores the app's version, after which checkVersionUp() returns false

    // ---- The player ----
    bool isMainTutorialFinished() const;   // whether the first part is over, which ends with a visitor to the room
    bool isAlbumTutorialFinished() const;  // whether the last part of the tutorial is over
    static bool isLowMode();               // whether the player has chosen fewer effects, for a slow device
    bool canReview() const;                // whether the game may ask the player for a review
    bool isFirstReview() const;            // whether the game has never asked for a review
    void didShowFirstReview();             // call when the game has asked for the first review
    void didReview();    // call when the player has reviewed the game, or does not want to be asked again
    void resetReview();  // for the debug menu: lets the game ask for a review again
    void resetDailyShareFlgIfNeeded();            // on a new day, notes that the player has not shared a picture yet
    void recoverVideoCountIfPossible();           // on a new day, makes all reward videos available again
    std::int64_t getTomorrowRecoverTime() const;  // when the next day of the game begins, at 4 o'clock
    void registLocalPush();                       // schedules the phone's notifications

    // ---- Reward videos. Their state is static, since the ad networks go on when the game restarts ----
    static void setAdCB();  // starts to listen to the ad networks' events
    enum class Video { Adstir, AdMob };
    struct VideoState {
        bool hasFailed = true;       // whether the network has no video to show
        bool isInitialized = false;  // whether loading a video has ended, with or without success
        bool isRewarded = false;     // whether the network has confirmed the player's reward
        std::set<std::string> log;   // the names of the network's events since the last video
    };
    static VideoState& video(Video network);  // the state of this network's next video
    // Whether none of the ad networks has a video to show.
    bool isFailedAllVideoAd() const { return video(Video::Adstir).hasFailed && video(Video::AdMob).hasFailed; }

    // ---- Analytics. The static functions can be called from any thread ----
    static void sendEvent(const std::string& name, const std::string& value);  // reports an event to analytics
    // Reports an event to Metaps, another analytics service.
    static void sendEventMetaps(const std::string& category, const std::string& name, int value);
    // Reports to Metaps what the player has spent.
    static void sendSpendEventMetaps(const std::string& category, const std::string& name, int value);
    void sendUseARCameraEventIfNeeded();  // reports once a day that the player uses the AR camera
    void sendLogsInLoginBonusScene();     // reports the day's counts, and resets them

    // ---- The screens call these functions for certain actions of the player, but they do nothing ----
    void countUpDailyDiceCount() {}
    void sendDailyDiceCountEvent() {}
    void setShareIncentive(bool, bool) {}
    void setGradeupShareIncentive() {}
    void updateInfoRead(int) {}

    // ---- Logs that stay on the device ----
    // Notes an action in the device's log. `type` is a PlayerActionLogEntity::Type.
    static void addActionLog(int type, std::int64_t param, std::int64_t param2 = 0);
    static void addItemLog(int type, int count);  // notes how many items the player has used; `type`: an ItemLogType

private:
    // `seconds`: how long the answer took.
    void onMaintenanceStatus(const engine::HttpResponse& response, double seconds);
    void setIsMaintenance(bool isMaintenance);  // when maintenance ends, tells the screens
    void cacheUpdateVideoLimitEntity();         // looks for a temporary limit of the day's videos
    void recoverVideoCount();                   // makes all of the day's videos available again

    std::string _screen = "logo";
    bool _hasServerTime = false, _isInBackground = false, _isMaintenance = false, _isMasterOutdated = false,
         _isOnline = true, _isStartOverDue = false;
    float _answerTime = 0;
    std::vector<std::function<void()>> _onMaintenanceChecked;  // the callbacks of the request that is running
    std::function<void()> _onMasterChecked;                    // empty if nobody waits for the answer
    UpdateVideoLimitEntity _videoLimit;
};
