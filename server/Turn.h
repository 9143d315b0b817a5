#pragma once
#include <string>

namespace server {

// While one exists, no other thread or server changes this folder of state. Its maker waits for its turn.
class Turn {
public:
    explicit Turn(const std::string& folder);  // ends in "/", and is created if need be
    ~Turn();

private:
    int _file;
};

}  // namespace server
