#pragma once
#include "DataModel/Game/UpdateVideoLimitEntity.h"
#include "GameManager.h"
#include "engine/base/Ref.h"

namespace engine {
struct HttpResponse;
}

// Several small topics: the server's time and maintenance, what begins anew each day, reviews, reward videos,
// notifications on the phone, and analytics.
class CommonService : public engine::Ref {
public:
    // ---- The start of the game, and changes of scene ----
    bool hasServerTime() const { return _hasServerTime; }
    // `difference`: by how many seconds the server's clock is ahead.
    void onGetServerTime(bool isKnown, std::int64_t difference);
    // The game restarts at a change of screens when it has run for long, or when there is new data. Without the server,
    // the player goes on, and the restart stays due.
    bool isRestartDue() const;
    void restartAtNextSceneChange() { _restartsAtNextSceneChange = true; }
    void onStartPlaying();         // call at the start, and after each return to the app
    void onExecSceneTransition();  // call before each change of scene; saves everything
    bool getInBgFlg() const { return _isInBackground; }
    void setInBgFlg(bool isInBackground) { _isInBackground = isInBackground; }
    const std::string& getCurrScreenName() const { return _screen; }  // for the log
    void setCurrScreenName(const std::string& screen) { _screen = screen; }

    bool showsReviewPopup = false;  // on the next board; decided at each goal

    // ---- Requests in the background ----
    // Only the end of maintenance sends an event. `checked` is also called if the server does not answer.
    void checkMaintainanceStatus(std::function<void()> checked = {});
    bool isOnline() const { return _isOnline; }          // whether the server answered the last check
    float getAnswerTime() const { return _answerTime; }  // of the last check, in seconds; 0: no answer
    bool getShouldShowMaintainanceUI() const { return _isMaintenance; }
    // If another check is running, calls `checked` at once, with the previous result.
    void checkMasterVersion(std::function<void()> checked);
    // If the last check was less than `minSeconds` ago, only calls `checked`.
    void checkMasterVersionIfDue(std::int64_t minSeconds, std::function<void()> checked = {});
    bool getShouldUpdateMasterData() const { return _isMasterOutdated; }  // true: the screens then restart the game
    bool checkVersionUp() const;    // whether the app was updated since the last start
    void replaseLocalAppVersion();  // afterwards, checkVersionUp() returns false

    // ---- The player ----
    // The main tutorial is the first part, up to the first visitor.
    bool isMainTutorialFinished() const;
    bool isAlbumTutorialFinished() const;  // the last part
    static bool isLowMode();               // fewer effects, for a slow device
    bool canReview() const;
    bool isFirstReview() const;
    void didShowFirstReview();
    void didReview();  // the game must not ask again
    void resetReview();
    void resetDailyShareFlgIfNeeded();
    void recoverVideoCountIfPossible();           // on a new day, makes all of its videos available
    std::int64_t getTomorrowRecoverTime() const;  // at 4 o'clock
    void registLocalPush();

    // ---- Reward videos. Their state is static, since the ad networks go on when the game restarts ----
    static void setAdCB();  // starts to listen to the ad networks
    enum class Video { Adstir, AdMob };
    struct VideoState {
        bool hasVideo = false;
        // False while a video is loading or (Adstir) playing, and until the first one has loaded or failed.
        bool canLoad = false;
        std::set<std::string> log;  // the network's events since the last video
    };
    static VideoState& video(Video network);
    bool isFailedAllVideoAd() const { return !video(Video::Adstir).hasVideo && !video(Video::AdMob).hasVideo; }

    // ---- Analytics. The static functions can be called from any thread ----
    static void sendEvent(const std::string& name, const std::string& value);
    // Metaps is another analytics service.
    static void sendEventMetaps(const std::string& category, const std::string& name, int value);
    static void sendSpendEventMetaps(const std::string& category, const std::string& name, int value);
    void sendUseARCameraEventIfNeeded();  // once a day
    // Called once a day. Tells the server if the event's ranking lacks a part of the player's score, and resets what
    // counts per day: for example, the player can draw from the daily gacha again.
    void sendLogsInLoginBonusScene();

    // ---- These functions do nothing. The screens call them for certain actions of the player ----
    void countUpDailyDiceCount() {}
    void sendDailyDiceCountEvent() {}
    void setShareIncentive(bool, bool) {}
    void setGradeupShareIncentive() {}
    void updateInfoRead(int) {}

    // ---- Logs in the save, which the support team can read if the save was uploaded for them ----
    // `type`: a PlayerActionLogEntity::Type. The game also looks up earlier actions in this log.
    static void addActionLog(int type, std::int64_t param, std::int64_t param2 = 0);
    static void addItemLog(int type, int count);  // `type`: an ItemLogType

private:
    void onMaintenanceAnswer(const engine::HttpResponse& response, double secondsTaken);
    void setUnderMaintenance(bool isMaintenance);
    void cacheUpdateVideoLimitEntity();  // begins or ends a period with more or fewer reward videos a day
    void recoverVideoCount();

    std::string _screen = "logo";
    bool _hasServerTime = false, _isInBackground = false, _isMaintenance = false, _isMasterOutdated = false,
         _isOnline = true, _restartsAtNextSceneChange = false;
    float _answerTime = 0;
    std::vector<std::function<void()>> _onMaintenanceChecked;
    std::function<void()> _onMasterChecked;
    // nullopt: the day's videos have their usual limit.
    std::optional<UpdateVideoLimitEntity> _videoLimit;
};
