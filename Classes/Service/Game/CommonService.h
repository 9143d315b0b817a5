#pragma once
#include "DataModel/Game/UpdateVideoLimitEntity.h"
#include "GameManager.h"
#include "engine/base/Ref.h"

// What belongs to no single domain: whether the server's time is known, the daily resets, reviews, the state of the
// reward videos, analytics, and what the device is told when the game leaves the screen.
class CommonService : public engine::Ref {
public:
    // ---- The run ----
    bool hasServerTime() const { return _hasServerTime; }
    void onGetServerTime(bool isKnown, std::int64_t difference);
    // Whether the game has to restart, after a day or for new data. Stays true until it has restarted, since the server
    // may be unreachable.
    bool shouldStartOver() const;
    void setStartOverDue() { _isStartOverDue = true; }
    void onStartPlaying();
    void onExecSceneTransition();  // before every change of scene: saves, and allows saving again
    bool getInBgFlg() const { return _isInBackground; }
    void setInBgFlg(bool isInBackground) { _isInBackground = isInBackground; }
    const std::string& getCurrScreenName() const { return _screen; }
    void setCurrScreenName(const std::string& screen) { _screen = screen; }

    bool showsReviewPopup = false;  // set at a goal, for the board that comes after it

    // ---- Server checks in the background. Their answers take effect at the next change of scene; only the end of a
    // maintenance is told at once ----
    void checkMaintainanceStatus(std::function<void()> checked = {});
    bool isOnline() const { return _isOnline; }          // when that was last checked, the server has answered
    float getAnswerTime() const { return _answerTime; }  // how many seconds that took
    bool getShouldShowMaintainanceUI() const { return _isMaintenance; }
    void checkMasterVersion(std::function<void()> checked);  // `checked` is also called when the server does not answer
    // Goes by the last answer if that is not older than `interval` seconds.
    void checkMasterVersionIfDue(std::int64_t interval, std::function<void()> checked = {});
    bool getShouldUpdateMasterData() const { return _isMasterOutdated; }
    bool checkVersionUp() const;  // the app's version has changed since the last start
    void replaseLocalAppVersion();

    // ---- The player ----
    bool isMainTutorialFinished() const;
    bool isAlbumTutorialFinished() const;
    static bool isLowMode();  // few effects, for a slow device
    bool canReview() const;
    bool isFirstReview() const;
    void didShowFirstReview();
    void didReview();  // also when the player declines for good
    void resetReview();
    void resetDailyShareFlgIfNeeded();
    void recoverVideoCountIfPossible();
    std::int64_t getTomorrowRecoverTime() const;  // when the next day begins, at 4 o'clock
    void registLocalPush();

    // ---- Reward videos: one state for the whole process ----
    static void setAdCB();
    enum class Video { Adstir, AdMob };
    struct VideoState {
        bool hasFailed = true, isInitialized = false, isRewarded = false;
        std::set<std::string> log;  // which events came since the last video
    };
    static VideoState& video(Video network);
    bool isFailedAllVideoAd() const { return video(Video::Adstir).hasFailed && video(Video::AdMob).hasFailed; }

    // ---- Analytics, from any thread ----
    static void sendEvent(const std::string& name, const std::string& value);
    static void sendEventMetaps(const std::string& category, const std::string& name, int value);
    static void sendSpendEventMetaps(const std::string& category, const std::string& name, int value);
    void sendUseARCameraEventIfNeeded();
    void sendLogsInLoginBonusScene();

    // ---- Told what the player does; nothing is counted or rewarded for it at present ----
    void countUpDailyDiceCount() {}
    void sendDailyDiceCountEvent() {}
    void setShareIncentive(bool, bool) {}
    void setGradeupShareIncentive() {}
    void updateInfoRead(int) {}

    // ---- Logs that stay on the device ----
    static void addActionLog(int type, std::int64_t param, std::int64_t param2 = 0);
    static void addItemLog(int type, int count);

private:
    void cacheUpdateVideoLimitEntity();
    void recoverVideoCount();

    std::string _screen = "logo";
    bool _hasServerTime = false, _isInBackground = false, _isMaintenance = false, _isMasterOutdated = false,
         _isOnline = true, _isStartOverDue = false;
    float _answerTime = 0;
    std::vector<std::function<void()>> _whenChecked;  // who waits for the answer that is under way
    std::function<void()> _masterChecked;
    UpdateVideoLimitEntity _videoLimit;
};
