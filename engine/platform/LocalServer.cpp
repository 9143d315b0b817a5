#include "engine/platform/LocalServer.h"
#include "engine/io/Http.h"
#include <csignal>
#include <fcntl.h>
#include <pthread.h>
#include <spawn.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>
#include <utility>

namespace engine {

namespace {
pid_t server = 0;
int input = -1;
int port = 0;

// SDL forks the game to show a message box. The child has to end with it, and must not keep the server's input open.
void forgetServer() {
    close(input);
    prctl(PR_SET_PDEATHSIG, SIGKILL);
}
}  // namespace

bool startLocalServer(const std::string& program, std::vector<std::string> arguments) {
    arguments.insert(arguments.begin(), program);
    std::vector<char*> words;
    for (std::string& argument : arguments) words.push_back(argument.data());
    words.push_back(nullptr);

    int toServer[2], fromServer[2];
    if (pipe2(toServer, O_CLOEXEC) != 0 || pipe2(fromServer, O_CLOEXEC) != 0) return false;
    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    posix_spawn_file_actions_adddup2(&files, toServer[0], STDIN_FILENO);
    posix_spawn_file_actions_adddup2(&files, fromServer[1], STDOUT_FILENO);
    bool isStarted = posix_spawn(&server, program.c_str(), &files, nullptr, words.data(), environ) == 0;
    posix_spawn_file_actions_destroy(&files);
    close(toServer[0]);
    close(fromServer[1]);
    input = toServer[1];
    [[maybe_unused]] static const int once = pthread_atfork(nullptr, nullptr, forgetServer);

    std::FILE* answer = fdopen(fromServer[0], "r");
    isStarted = isStarted && std::fscanf(answer, "%d", &port) == 1;
    std::fclose(answer);
    if (isStarted) setLocalServer(port);
    return isStarted;
}

std::string addressForBrowser(const std::string& url) {
    constexpr std::string_view local = "https://localhost";
    const std::size_t path = url.find('/', local.size());
    const bool isLocal =
        url.starts_with(local) && path != url.npos && (url[local.size()] == ':' || path == local.size());
    return isLocal && port != 0 ? "http://localhost:" + std::to_string(port) + url.substr(path) : url;
}

void stopLocalServer() {
    if (server == 0) return;
    close(std::exchange(input, -1));
    waitpid(server, nullptr, 0);
    server = 0;
}

}  // namespace engine
