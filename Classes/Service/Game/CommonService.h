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
    void onGetServerTime(bool isKnown, std::int64_t difference);  // the server has answered, or not
    // The game restarts when it was started long ago, or when there is new data. While the server cannot be reached, it
    // cannot restart, and this stays true.
    bool shouldStartOver() const;                       // whether the game has to restart
    void setStartOverDue() { _isStartOverDue = true; }  // the game restarts at the next change of scene
    void onStartPlaying();                              // called at the start, and after each return to the app
    void onExecSceneTransition();                       // called before each change of scene: saves everything
    bool getInBgFlg() const { return _isInBackground; }
    void setInBgFlg(bool isInBackground) { _isInBackground = isInBackground; }  // the app is not visible
    const std::string& getCurrScreenName() const { return _screen; }
    void setCurrScreenName(const std::string& screen) { _screen = screen; }  // for the log

    bool showsReviewPopup = false;  // whether the next board asks the player for a review; decided at each goal

    // ---- Requests in the background ----
    // The screens ask for the results when the scene changes. Only the end of maintenance sends an event. `checked` is
    // always called, even if the server does not answer.
    void checkMaintainanceStatus(std::function<void()> checked = {});  // asks whether the server is under maintenance
    bool isOnline() const { return _isOnline; }                        // whether the server answered the last check
    float getAnswerTime() const { return _answerTime; }  // the seconds until that answer; 0 if there was none
    bool getShouldShowMaintainanceUI() const { return _isMaintenance; }
    void checkMasterVersion(std::function<void()> checked);  // asks for newer master data
    // Asks for newer master data, unless the last check was less than `interval` seconds ago. `checked` is called in
    // any case.
    void checkMasterVersionIfDue(std::int64_t interval, std::function<void()> checked = {});
    bool getShouldUpdateMasterData() const { return _isMasterOutdated; }
    bool checkVersionUp() const;    // whether the app has been updated since the last start
    void replaseLocalAppVersion();  // then checkVersionUp() returns false

    // ---- The player ----
    bool isMainTutorialFinished() const;          // it ends with the first visitor to a room
    bool isAlbumTutorialFinished() const;         // the last part of the tutorial
    static bool isLowMode();                      // whether the player has chosen fewer effects, for a slow device
    bool canReview() const;                       // whether the player can be asked for a review
    bool isFirstReview() const;                   // whether the player was never asked
    void didShowFirstReview();                    // the player was asked for a review
    void didReview();                             // call also when the player does not want to be asked again
    void resetReview();                           // for the debug menu: the player can be asked again
    void resetDailyShareFlgIfNeeded();            // call this when a new day may have begun
    void recoverVideoCountIfPossible();           // on a new day, all reward videos are available again
    std::int64_t getTomorrowRecoverTime() const;  // when the next day of the game begins, at 4 o'clock
    void registLocalPush();                       // schedules the phone's notifications

    // ---- Reward videos. Their state is static, since the ad networks go on when the game restarts ----
    static void setAdCB();  // starts to listen to the ad networks
    enum class Video { Adstir, AdMob };
    struct VideoState {
        bool hasFailed = true;       // whether there is no video to show
        bool isInitialized = false;  // whether loading a video has ended, with or without success
        bool isRewarded = false;
        std::set<std::string> log;  // the names of the events since the last video
    };
    static VideoState& video(Video network);  // the state of this network's next video
    bool isFailedAllVideoAd() const { return video(Video::Adstir).hasFailed && video(Video::AdMob).hasFailed; }

    // ---- Analytics. The static functions can be called from any thread ----
    static void sendEvent(const std::string& name, const std::string& value);  // to analytics
    static void sendEventMetaps(const std::string& category, const std::string& name, int value);
    static void sendSpendEventMetaps(const std::string& category, const std::string& name, int value);
    void sendUseARCameraEventIfNeeded();  // once a day
    void sendLogsInLoginBonusScene();     // also resets what is counted for each day

    // ---- The screens call these functions for certain actions of the player, but they do nothing ----
    void countUpDailyDiceCount() {}
    void sendDailyDiceCountEvent() {}
    void setShareIncentive(bool, bool) {}
    void setGradeupShareIncentive() {}
    void updateInfoRead(int) {}

    // ---- Logs that stay on the device ----
    static void addActionLog(int type, std::int64_t param, std::int64_t param2 = 0);  // see PlayerActionLogEntity
    static void addItemLog(int type, int count);  // notes that the player has used items; type: an ItemLogType

private:
    void onMaintenanceStatus(const engine::HttpResponse& response, double seconds);  // seconds: until the answer
    void setIsMaintenance(bool isMaintenance);  // tells the screens when maintenance has ended
    void cacheUpdateVideoLimitEntity();         // applies a temporary limit for the day's videos
    void recoverVideoCount();                   // makes all of the day's videos available again

    std::string _screen = "logo";
    bool _hasServerTime = false, _isInBackground = false, _isMaintenance = false, _isMasterOutdated = false,
         _isOnline = true, _isStartOverDue = false;
    float _answerTime = 0;
    std::vector<std::function<void()>> _onMaintenanceChecked;  // callbacks; empty if no request is running
    std::function<void()> _onMasterChecked;                    // empty if nobody waits for the answer
    UpdateVideoLimitEntity _videoLimit;
};
