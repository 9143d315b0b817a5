#pragma once
#include <ctime>
#include <string>

namespace server {

// The server's "control.txt", with which a person or a test puts it under maintenance, moves its clock ahead or makes
// requests fail. The file documents itself, and is read again for every request.
class Control {
public:
    explicit Control(const std::string& folder);

    bool maintenance() const;
    // The server's time for a given device time. After askForDay(), the clock first moves forward to that day,
    // permanently.
    std::time_t timeAt(std::time_t deviceTime) const;
    void askForDay(const std::string& day) const;  // a weekday in Japan, "mon" to "sun"; throws otherwise
    std::string packVersion() const;
    // The fault to inject into a request for this path, or "". Counts the fault as used once.
    std::string takeFault(const std::string& path) const;

private:
    std::string find(const std::string& name, const std::string& otherwise) const;

    std::string _folder, _file;
};

}  // namespace server
