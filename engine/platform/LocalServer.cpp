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
pid_t server = 0;      // 0: no server is running
int serverInput = -1;  // a pipe to the server; when the pipe is closed, the server exits
int serverPort = 0;

// Called in each new child process of the game, such as the one that SDL starts to show a message box. A child must not
// keep the pipe to the server open, and must end together with the game.
void detachFromServer() {
    close(serverInput);
    prctl(PR_SET_PDEATHSIG, SIGKILL);
}

// Starts the program with these files as its standard input and output. Returns false if that fails.
bool spawnServer(const std::string& program, std::vector<std::string> arguments, int input, int output) {
    arguments.insert(arguments.begin(), program);
    std::vector<char*> argv;
    for (std::string& argument : arguments) argv.push_back(argument.data());
    argv.push_back(nullptr);  // ends the list

    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    posix_spawn_file_actions_adddup2(&files, input, STDIN_FILENO);
    posix_spawn_file_actions_adddup2(&files, output, STDOUT_FILENO);
    const bool isStarted = posix_spawn(&server, program.c_str(), &files, nullptr, argv.data(), environ) == 0;
    posix_spawn_file_actions_destroy(&files);
    return isStarted;
}
}  // namespace

// Starts the server, and waits until it has printed its port. Returns false if it does not start.
bool startLocalServer(const std::string& program, std::vector<std::string> arguments) {
    constexpr int readEnd = 0, writeEnd = 1;
    int input[2], output[2];  // the two ends of each pipe: for the server's input, and for its output
    if (pipe2(input, O_CLOEXEC) != 0 || pipe2(output, O_CLOEXEC) != 0) return false;
    const bool isStarted = spawnServer(program, std::move(arguments), input[readEnd], output[writeEnd]);
    close(input[readEnd]);  // the server has its own copies of these two ends
    close(output[writeEnd]);
    serverInput = input[writeEnd];  // stays open until the game ends, even by a crash; the server then exits
    // Each later child process of the game calls detachFromServer(), which closes its copy of the pipe: otherwise the
    // pipe would stay open when the game has ended. Static, so that this is registered only once, however often a
    // server is started.
    [[maybe_unused]] static const int isRegistered = pthread_atfork(nullptr, nullptr, /*child=*/detachFromServer);

    std::FILE* serverOutput = fdopen(output[readEnd], "r");
    const bool isReady = isStarted && std::fscanf(serverOutput, "%d", &serverPort) == 1;
    std::fclose(serverOutput);  // the game only reads the port from the server's output
    if (isReady) setLocalServer(serverPort);
    return isReady;
}

// Returns the address at which a browser finds the page `url` of the local server. Other addresses stay as they are.
std::string addressForBrowser(const std::string& url) {
    constexpr std::string_view localhost = "https://localhost";
    if (serverPort == 0 || !url.starts_with(localhost)) return url;
    const std::size_t pathStart = url.find('/', localhost.size());
    if (pathStart == url.npos) return url;
    const bool isLocalhost = url[localhost.size()] == ':' || pathStart == localhost.size();  // not "localhost.com"
    // The game itself reaches the server at any port, and with encryption. A browser needs the server's real port, and
    // does not know its certificate.
    return isLocalhost ? "http://localhost:" + std::to_string(serverPort) + url.substr(pathStart) : url;
}

void stopLocalServer() {
    if (server == 0) return;
    close(serverInput);
    serverInput = -1;
    waitpid(server, nullptr, 0);
    server = 0;
}

}  // namespace engine
