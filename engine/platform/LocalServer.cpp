#include "engine/platform/LocalServer.h"
#include "engine/io/Http.h"
#include <csignal>
#include <cstdio>
#include <fcntl.h>
#include <optional>
#include <pthread.h>
#include <spawn.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>
#include <utility>

namespace engine {

namespace {
pid_t server = 0;      // 0: none
int serverInput = -1;  // a pipe: when it is closed, the server exits
int serverPort = 0;

// Called in each child process that fork() creates, such as SDL's for a message box. A child must not keep the pipe to
// the server open, and must end together with the game.
void detachFromServer() {
    close(serverInput);
    prctl(PR_SET_PDEATHSIG, SIGKILL);
}

void detachLaterChildrenFromServer() {
    static bool isRegistered = false;
    if (isRegistered) return;
    isRegistered = true;
    pthread_atfork(/*prepare=*/nullptr, /*parent=*/nullptr, /*child=*/detachFromServer);
}

struct Pipe {
    int readEnd, writeEnd;
};

std::optional<Pipe> openPipe() {
    int ends[2];
    if (pipe2(ends, O_CLOEXEC) != 0) return {};
    return Pipe{.readEnd = ends[0], .writeEnd = ends[1]};
}

// If the program cannot be started, readPort() notices it.
void spawnServer(const std::string& program, std::vector<std::string> arguments, int input, int output) {
    arguments.insert(arguments.begin(), program);
    std::vector<char*> argv;
    for (std::string& argument : arguments) argv.push_back(argument.data());
    argv.push_back(nullptr);

    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    posix_spawn_file_actions_adddup2(&files, input, STDIN_FILENO);
    posix_spawn_file_actions_adddup2(&files, output, STDOUT_FILENO);
    posix_spawn(&server, program.c_str(), &files, nullptr, argv.data(), environ);
    posix_spawn_file_actions_destroy(&files);
}

// Waits for the port that the server prints first. Nullopt if it has not started or has failed.
std::optional<int> readPort(int output) {
    std::FILE* file = fdopen(output, "r");
    int port = 0;
    const bool isRead = std::fscanf(file, "%d", &port) == 1;
    std::fclose(file);
    return isRead ? std::optional(port) : std::nullopt;
}
}  // namespace

bool startLocalServer(const std::string& program, std::vector<std::string> arguments) {
    const std::optional<Pipe> input = openPipe(), output = openPipe();  // the server's standard input and output
    if (!input || !output) return false;
    spawnServer(program, std::move(arguments), input->readEnd, output->writeEnd);
    close(input->readEnd);  // the server has its own copies of these two ends
    close(output->writeEnd);
    serverInput = input->writeEnd;    // closed when the game ends, even by a crash: the server then exits, too
    detachLaterChildrenFromServer();  // otherwise a child process of the game could keep this pipe open
    const std::optional<int> port = readPort(output->readEnd);  // also closes this end
    if (!port) return false;                                    // no need to stop the server: it ends with the game
    serverPort = *port;
    setLocalServer(serverPort);
    return true;
}

std::string addressForBrowser(const std::string& url) {
    const bool isLocalhost = url.starts_with("https://localhost/") || url.starts_with("https://localhost:");
    const std::size_t pathStart = url.find('/', std::string_view("https://").size());
    if (serverPort == 0 || !isLocalhost || pathStart == url.npos) return url;
    // The game's own requests to "localhost" are redirected to the local server. A browser needs the server's real
    // port, and plain HTTP, as it does not know the certificate.
    return "http://localhost:" + std::to_string(serverPort) + url.substr(pathStart);
}

void stopLocalServer() {
    if (server == 0) return;
    close(serverInput);
    serverInput = -1;
    waitpid(server, nullptr, 0);
    server = 0;
}

}  // namespace engine
