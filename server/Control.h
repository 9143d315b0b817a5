#pragma once
#include <ctime>
#include <string>

namespace server {

// The server's "control.txt". By this file, a person or a test puts the server under maintenance, moves its clock
// forward or makes requests fail. The file explains itself, and is read again for every request.
class Control {
public:
    explicit Control(const std::string& folder);

    bool maintenance() const;
    // The server's time at that time of the device's clock. The first call after moveToDay() moves the server's clock.
    std::time_t timeAt(std::time_t deviceTime) const;
    // Moves the clock forward to the next such weekday in Japan, "mon" to "sun". Throws for any other text.
    void moveToDay(const std::string& day) const;
    std::string packVersion() const;
    // The fault that a request for this path should meet, or "". The file may limit how often a fault occurs; this call
    // counts as one time.
    std::string takeFault(const std::string& path) const;

private:
    std::string find(const std::string& name, const std::string& defaultValue) const;

    std::string _folder, _file;
};

}  // namespace server
