#pragma once
#include <ctime>
#include <string>

namespace server {

// The servers' "control.txt", in which a person or a test lets them be looked after, be ahead of the time or fail. It
// explains itself, and is read again for every request.
class Control {
public:
    explicit Control(const std::string& folder);

    bool maintenance() const;
    // The servers' time at that of a device. When a day was asked for, their clock first goes on to it, for good.
    std::time_t timeAt(std::time_t deviceTime) const;
    void askForDay(const std::string& day) const;  // of the week in Japan, "mon" to "sun"; throws at any other
    std::string packVersion() const;
    // What is to go wrong with a request for this path; "" for nothing. Counts it.
    std::string takeFault(const std::string& path) const;

private:
    std::string find(const std::string& name, const std::string& otherwise) const;

    std::string _file;
};

}  // namespace server
