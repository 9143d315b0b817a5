#pragma once
#include <ctime>
#include <string>

namespace server {

// Reads and changes the file "control.txt". By this file, a person or a test puts the server under maintenance, moves
// its clock forward or makes requests fail. The file explains itself, and is read again for every request.
class Control {
public:
    explicit Control(const std::string& folder);  // of the server's state; ends in "/"

    bool isInMaintenance() const;
    std::time_t serverTimeAt(std::time_t deviceTime) const;
    // `day` is a weekday in Japan, "mon" to "sun", to which the clock moves forward. Throws for any other text.
    void moveClockToDay(const std::string& day) const;
    std::string resourcePackVersion() const;
    // Call this once for each request: control.txt can limit a fault to the next two requests, for example, and each
    // call counts as one.
    std::string takeFault(const std::string& path) const;  // what has to go wrong, such as "refuse", or ""

private:
    std::string readSetting(const std::string& name, const std::string& defaultValue) const;

    std::string _folder, _file;
};

}  // namespace server
