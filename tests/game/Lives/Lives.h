#pragma once
#include "Disk.h"
#include "TwoDevices.h"
#include "server/Players.h"
#include <optional>
#include <random>
#include <set>

// Randomised tests. They simulate the lives of many players, some weeks each, in which everything goes wrong that can
// on a phone. Each subclass checks one of the game's promises: it says what the player does, and what she must have
// then.
//
// A seed decides all of a life, and a failure names it:
//     LIFE=123               prints what happens in that life
//     LIFE=123 LIVES=3000    plays 3000 lives, from that one on
//     TROUBLES=Moved,Killed  only these troubles happen; with None, none does
class Lives : public TwoDevices {
protected:
    enum Trouble {
        Killed,      // the game ends at any moment, and starts again
        Offline,     // nothing reaches the servers
        Unanswered,  // they carry out what is asked, but the answers are lost
        Late,        // the same, and it takes effect after a while
        FullDisk,    // nothing can be stored
        WrongClock,  // the player sets the phone's clock
        Abroad,      // she is in another time zone
        Moved,       // she goes on on another phone, and may look at the old one again
        Restored     // the save is damaged, and the last backup takes its place
    };

    // ---- The promise ----
    virtual void begin() {}        // of each life
    virtual void play() = 0;       // does one of the things that she can do, as a screen does it
    virtual void checkNow() {}     // what holds at any moment
    virtual void checkAtLast() {}  // what holds when nothing has gone wrong for some days
    virtual void fetchTables() {}  // changes the master data, which each start fetches anew

    // Plays the lives, up to the first in which the promise is broken.
    void live();

    // ---- For play() ----
    // Runs the action, during which the game may be killed. Returns false when it was, or when it could not save: then
    // either all of the action has happened, or nothing.
    bool attempt(const std::function<void()>& action);
    void launch();  // as the logo does
    void moveToOtherPhone();
    void lookAtOtherPhone();
    void damageSave();
    static void settle();             // until the servers have answered
    server::Player atServer() const;  // her coins, and what the support sends
    bool suffers(Trouble trouble) const { return _now.contains(trouble); }
    bool hasSuffered(Trouble trouble) const { return _past.contains(trouble); }
    void say(const std::string& line) { _story += line + "\n"; }
    bool chance(double part) { return std::uniform_real_distribution<>()(_random) < part; }
    int pick(int count) { return std::uniform_int_distribution<>(0, count - 1)(_random); }
    decltype(auto) oneOf(auto&& list) {
        return list[static_cast<std::size_t>(pick(static_cast<int>(std::size(list))))];
    }

private:
    void liveOnce(unsigned seed);
    void playSession();
    void check();
    void stayAway();
    void comeBack();
    void end();
    void takeGifts();
    void beginTroubles();
    void endTroubles();
    void setClockAhead(int seconds);
    void askServersFor(const std::string& fault);
    const std::string& otherPhone() const { return _phone == first ? second : first; }
    void keepAs(const std::string& copy) const;  // all that phones and servers have stored
    void goBackTo(const std::string& copy);

    const std::filesystem::path _copies = std::filesystem::path(first + "../copies").lexically_normal();
    std::mt19937 _random;
    std::set<Trouble> _troubles, _now, _past;  // those that may come in this life, are here, and have been
    std::optional<Disk> _fullDisk;
    std::optional<OpenSave> _save;
    std::string _phone = first, _home, _story, _userId;
    int _clockAhead = 0;
};
