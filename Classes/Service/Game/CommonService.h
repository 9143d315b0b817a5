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
    bool hasServerTime() const { return _hasServerTime; }  // whether the server has told its time
    // `difference`: how many seconds the server's clock is ahead of the device's
    void onGetServerTime(bool isKnown, std::int64_t difference);  // stores the server's time, if it is known
    // The game restarts at a change of screens when it has run for a long time, or when there is new data. If the
    // server cannot be reached, the player goes on playing, and isRestartDue() stays true until a later restart
    // succeeds.
    bool isRestartDue() const;  // whether the game should restart now; the player loses no progress by it
    void restartAtNextSceneChange() { _restartsAtNextSceneChange = true; }
    void onStartPlaying();         // call this at the game's start, and after each return to the app
    void onExecSceneTransition();  // saves everything; call this before each change of scene
    bool getInBgFlg() const { return _isInBackground; }                         // whether the app is in the background
    void setInBgFlg(bool isInBackground) { _isInBackground = isInBackground; }  // stores whether the app is hidden
    const std::string& getCurrScreenName() const { return _screen; }         // returns the screen's name, for the log
    void setCurrScreenName(const std::string& screen) { _screen = screen; }  // stores the screen's name, for the log

    bool showsReviewPopup = false;  // whether the next board asks the player for a review; decided at each goal

    // ---- Requests in the background ----
    // The screens ask for the results when the scene changes. Only the end of maintenance sends an event. `checked` is
    // always called, even if the server does not answer.
    void checkMaintainanceStatus(std::function<void()> checked = {});  // asks whether the server is under maintenance
    bool isOnline() const { return _isOnline; }                        // whether the server answered the last check
    float getAnswerTime() const { return _answerTime; }  // how many seconds the last check took; 0: no answer
    bool getShouldShowMaintainanceUI() const { return _isMaintenance; }  // whether the server is under maintenance
    // Asks the server whether there is newer master data, and then calls `checked`. If such a request is running
    // already, calls `checked` at once, and getShouldUpdateMasterData() still returns the previous result.
    void checkMasterVersion(std::function<void()> checked);
    // Asks the server whether there is newer master data, unless the last check was less than `minSeconds` ago. Calls
    // `checked` in any case.
    void checkMasterVersionIfDue(std::int64_t minSeconds, std::function<void()> checked = {});
    bool getShouldUpdateMasterData() const { return _isMasterOutdated; }  // whether the server has newer master data
    bool checkVersionUp() const;    // whether the app was updated since the last start
    void replaseLocalAppVersion();  // stores the app's version, after which checkVersionUp() returns false

    // ---- The player ----
    // Whether the player has finished the first part of the tutorial, which ends with the first visitor.
    bool isMainTutorialFinished() const;
    bool isAlbumTutorialFinished() const;         // whether the last part of the tutorial is over
    static bool isLowMode();                      // whether the player has chosen fewer effects, for a slow device
    bool canReview() const;                       // whether the game may ask the player for a review
    bool isFirstReview() const;                   // whether the game has never asked for a review
    void didShowFirstReview();                    // stores that the game has asked for the first review
    void didReview();                             // stores that the game must not ask for a review again
    void resetReview();                           // for the debug menu: lets the game ask for a review again
    void resetDailyShareFlgIfNeeded();            // on a new day, notes that the player has not shared a picture yet
    void recoverVideoCountIfPossible();           // on a new day, makes all reward videos available again
    std::int64_t getTomorrowRecoverTime() const;  // when the next day of the game begins, at 4 o'clock
    void registLocalPush();                       // schedules the phone's notifications

    // ---- Reward videos. Their state is static, since the ad networks go on when the game restarts ----
    static void setAdCB();  // starts to listen to the ad networks
    enum class Video { Adstir, AdMob };
    struct VideoState {
        bool hasVideo = false;  // whether the network has a video to show
        // Whether the game may ask the network to load a video. False until the first video has loaded or failed, while
        // a video is loading, and while Adstir plays one.
        bool canLoad = false;
        std::set<std::string> log;  // the names of the network's events since the last video
    };
    static VideoState& video(Video network);  // the state of this network's next video
    // Whether none of the ad networks has a video to show.
    bool isFailedAllVideoAd() const { return !video(Video::Adstir).hasVideo && !video(Video::AdMob).hasVideo; }

    // ---- Analytics. The static functions can be called from any thread ----
    static void sendEvent(const std::string& name, const std::string& value);
    // Reports an event to Metaps, another analytics service.
    static void sendEventMetaps(const std::string& category, const std::string& name, int value);
    // Reports to Metaps what the player has spent: `value` is the amount.
    static void sendSpendEventMetaps(const std::string& category, const std::string& name, int value);
    void sendUseARCameraEventIfNeeded();  // reports once a day that the player uses the AR camera
    // Tells the server if the player's score in the ranking was lower than in the game, and resets the daily counts.
    void sendLogsInLoginBonusScene();

    // ---- These functions do nothing. The screens call them for certain actions of the player ----
    void countUpDailyDiceCount() {}
    void sendDailyDiceCountEvent() {}
    void setShareIncentive(bool, bool) {}
    void setGradeupShareIncentive() {}
    void updateInfoRead(int) {}

    // ---- Logs that stay on the device ----
    // Notes an action in the device's log. PlayerActionLogEntity::Type tells what the parameters of each type mean.
    static void addActionLog(int type, std::int64_t param, std::int64_t param2 = 0);
    static void addItemLog(int type, int count);  // notes how many items the player has used; `type`: an ItemLogType

private:
    // Called with the answer to checkMaintainanceStatus(), or when there is no answer.
    void onMaintenanceAnswer(const engine::HttpResponse& response, double secondsTaken);
    void setUnderMaintenance(bool isMaintenance);  // stores the status; tells the screens when maintenance has ended
    void cacheUpdateVideoLimitEntity();            // looks for a temporary limit of the day's videos
    void recoverVideoCount();                      // makes all of the day's videos available again

    std::string _screen = "logo";
    bool _hasServerTime = false, _isInBackground = false, _isMaintenance = false, _isMasterOutdated = false,
         _isOnline = true, _restartsAtNextSceneChange = false;
    float _answerTime = 0;
    std::vector<std::function<void()>> _onMaintenanceChecked;  // the callbacks of the request that is running
    std::function<void()> _onMasterChecked;                    // the callback of checkMasterVersion(), or empty
    // How many reward videos the player can watch each day, if the master data has a special limit now.
    std::optional<UpdateVideoLimitEntity> _videoLimit;
};
