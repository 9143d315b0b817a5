#pragma once
#include "Disk.h"
#include "TwoDevices.h"
#include "server/Players.h"
#include <optional>
#include <random>
#include <set>

// Random tests. A "life" is how one player plays for some weeks, with all that can go wrong on a phone. Each subclass
// checks one of the game's promises over many lives: play() does something at random, as a player would, and the checks
// compare what the player then has.
//
// A failed life prints its story and its seed, which decides all that happens in it.
//   LIFE=123               plays only life 123, and prints its story
//   LIFE=123 LIVES=3000    plays 3000 lives, beginning with life 123
//   TROUBLES=Moved,Killed  only these troubles happen; None: none does
class Lives : public TwoDevices {
protected:
    enum Trouble {
        Killed,  // at any moment; the game starts again
        Offline,
        Unanswered,  // the servers do what is requested, but their answers are lost
        Late,        // answers are lost, and requests take effect only after a while
        FullDisk,
        WrongClock,
        Abroad,   // the phone is in another time zone
        Moved,    // to another phone; the player may still open the old one
        Restored  // from the last backup, as the save is damaged
    };

    // ---- Subclasses override these functions, to define a player and the promise ----
    virtual void begin() {}
    virtual void play() = 0;
    virtual void checkAlways() {}
    virtual void checkAtEnd() {}        // after some days without trouble
    virtual void changeMasterData() {}  // at each start of the game

    // Plays some players, one after another, each for some weeks. Stops when a check fails.
    void playLives();

    // ---- For play() ----
    // With the trouble Killed, the game may be killed meanwhile, and start again. False: it was killed or could not
    // save, and either all of the action has happened, or nothing.
    bool attempt(const std::function<void()>& action);
    void launch();  // as the logo screen does
    void moveToOtherPhone();
    void openGameOnOtherPhone();  // the phone that the player has left
    void damageSave();            // a restart restores a backup
    static void awaitAnswers();
    server::Player playerAtServer() const;
    bool isHappening(Trouble trouble) const { return _presentTroubles.contains(trouble); }  // in this session
    bool hasHappened(Trouble trouble) const { return _pastTroubles.contains(trouble); }     // in any session so far
    void log(const std::string& line) { _story += line + "\n"; }
    bool chance(double probability) { return std::uniform_real_distribution<>()(_random) < probability; }
    int randomBelow(int count) { return std::uniform_int_distribution<>(0, count - 1)(_random); }
    decltype(auto) randomOf(auto&& list) {
        return list[static_cast<std::size_t>(randomBelow(static_cast<int>(std::size(list))))];
    }

private:
    void playLife(unsigned seed);
    void playSession();
    void check();
    void leaveApp();
    void returnToApp();
    void closeGame();
    void takeGifts();
    void beginTroubles();
    void endTroubles();
    void setClockAhead(int seconds);
    void setServerFault(const std::string& fault);
    const std::string& otherPhone() const { return _phone == first ? second : first; }
    void saveCopy(const std::string& name);  // of all that the phones and the servers have stored
    void restoreCopy(const std::string& name);

    const std::filesystem::path _copies = std::filesystem::path(first + "../copies").lexically_normal();
    std::mt19937 _random;
    std::set<Trouble> _possibleTroubles;
    std::set<Trouble> _presentTroubles;
    std::set<Trouble> _pastTroubles;
    std::optional<Disk> _fullDisk;
    std::optional<OpenSave> _save;
    std::string _phone = first, _homeTimeZone, _story, _userId;
    int _clockAhead = 0;
};
