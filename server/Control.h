#pragma once
#include <ctime>
#include <string>

namespace server {

// Reads and changes the file "control.txt". By this file, a person or a test puts the server under maintenance, moves
// its clock forward or makes requests fail. The file explains itself, and is read again for every request.
class Control {
public:
    explicit Control(const std::string& folder);  // the folder of the server's state; ends in "/"

    bool isInMaintenance() const;
    // Returns what the server's clock shows when the device's clock shows `deviceTime`. The file may set the server's
    // clock forward.
    std::time_t serverTimeAt(std::time_t deviceTime) const;
    // Moves the server's clock forward to the next such weekday in Japan, "mon" to "sun". Throws for any other text.
    void moveClockToDay(const std::string& day) const;
    std::string packVersion() const;  // returns the version of the resource packs
    // Returns what has to go wrong with a request for this path, such as "refuse"; "" if nothing has to. The file may
    // say that only the next two requests fail, for example: each call counts as one of them.
    std::string takeFault(const std::string& path) const;

private:
    std::string readSetting(const std::string& name, const std::string& defaultValue) const;

    std::string _folder, _file;
};

}  // namespace server
