#pragma once
#include <ctime>
#include <string>

namespace server {

// The file "control.txt", by which a person or a test puts the server under maintenance, moves its clock forward or
// makes requests fail. It explains itself, and is read again for every request.
class Control {
public:
    explicit Control(const std::string& folder);  // of the server's state; ends in "/"

    bool isInMaintenance() const;
    std::time_t serverTimeAt(std::time_t deviceTime) const;
    // Moves the clock forward to the next `day` in Japan, "mon" to "sun". Throws for any other text.
    void moveClockToDay(const std::string& day) const;
    std::string resourcePackVersion() const;
    // Call this once for each request: a fault can be limited to a number of requests, and each call counts.
    std::string takeFault(const std::string& path) const;  // such as "refuse"; "": no fault

private:
    std::string readSetting(const std::string& name, const std::string& defaultValue) const;

    std::string _folder, _file;
};

}  // namespace server
