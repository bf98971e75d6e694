/*
 * Starts the client program as a child process, with a data folder of its own, and talks to it
 * over a socket pair that serves as its input and output. Each command goes out as one line and
 * the caller blocks until an answer line is back, so commands and answers stay in step. Closing
 * the socket ends the child, after which the folder can go.
 */
#pragma once
#include <gtest/gtest.h>
#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <stdexcept>
#include <string>
#include <vector>

#include "server/Server.h"

// Another player with a client of his own, in a program beside the test. It obeys the same commands as the
// driver of the play.
//
//   Companion nam(*server, "Nam");  // created, and at home
//   nam.expect("go 13");
class Companion {
 public:
  static constexpr int kAsItIs = -1;  // nor does each frame wait for the server
  Companion(const server::Server& server, std::string name, int lineDelay = 0) : name(std::move(name)) {
    const std::filesystem::path memory = "/dev/shm", other = std::filesystem::temp_directory_path();
    std::string place = ((std::filesystem::exists(memory) ? memory : other) / "device-XXXXXX").string();
    folder_ = mkdtemp(place.data());
    start({"--headless", "--drive", "--seed", "1", "--language", "en", "--game-port",
           std::to_string(server.gamePort()), "--data-port", std::to_string(server.dataPort()),
           "--billing-port", std::to_string(server.billingPort()), "--data", folder_.string()});
    expect(lineDelay == kAsItIs ? "pace fast" : "far " + std::to_string(lineDelay));
    // The parameter of the same name has been moved from by now, hence the member.
    expect("create " + this->name);
  }
  Companion(const Companion&) = delete;
  Companion& operator=(const Companion&) = delete;
  ~Companion() {
    ::close(line_);  // it ends with its input
    // The folder is removed only once the client has exited, since until then it may still use its
    // files.
    waitpid(program_, nullptr, 0);
    std::filesystem::remove_all(folder_);
  }

  std::string ask(const std::string& command) {
    const std::string line = command + "\n";
    // Without MSG_NOSIGNAL, writing to a client that has ended would kill the whole test with
    // SIGPIPE instead of throwing here.
    if (send(line_, line.data(), line.size(), MSG_NOSIGNAL) != ssize_t(line.size()))
      throw std::runtime_error(name + " is gone");
    return readLine();
  }

  // Has to succeed. Gives its value.
  std::string expect(const std::string& command) {
    const std::string answer = ask(command);
    EXPECT_EQ(answer.substr(0, 2), "ok") << name << ": " << command << ": " << answer;
    return answer.size() > 3 ? answer.substr(3) : "";
  }
  std::vector<std::string> lines(const std::string& command) {
    const std::string first = expect(command);
    // A value of digits alone is a count: after "ok 3" three more lines are read. They have to be,
    // or the next command would take them for its answer.
    if (first.find_first_not_of("0123456789") != first.npos) return {first};
    std::vector<std::string> all(std::stoul(first));
    for (std::string& each : all) each = readLine();
    return all;
  }

  void goTo(int room) {
    expect("go " + std::to_string(room));
    expect("wait 20 room=" + std::to_string(room));
    expect("wait 20 popup=none");
  }

  const std::string name;

 private:
  void start(std::vector<std::string> words) {
    const std::filesystem::path folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
    words.insert(words.begin(), (folder / "client").string());
    std::vector<char*> arguments;
    // These point into the strings of words, which must not change until the program is spawned.
    for (std::string& each : words) arguments.push_back(each.data());
    arguments.push_back(nullptr);
    int ends[2];
    // Close-on-exec keeps companions started later from inheriting this line, which would then
    // stay open after the destructor closes it. The copies made by dup2 lack the flag and so
    // survive in the client.
    if (socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends) != 0) throw std::runtime_error("no line");
    line_ = ends[0];
    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    posix_spawn_file_actions_adddup2(&files, ends[1], STDIN_FILENO);
    posix_spawn_file_actions_adddup2(&files, ends[1], STDOUT_FILENO);
    const int failed = posix_spawn(&program_, arguments[0], &files, nullptr, arguments.data(), environ);
    posix_spawn_file_actions_destroy(&files);
    ::close(ends[1]);
    if (failed) throw std::runtime_error("no client");
  }
  std::string readLine() {
    size_t end = 0;
    // One recv may bring part of a line or several. From "ok 2\na\nb\n" this call returns "ok 2",
    // and the rest waits in read_ for the next two.
    while ((end = read_.find('\n')) == read_.npos) {
      char bytes[4096];
      const ssize_t count = recv(line_, bytes, sizeof bytes, 0);
      if (count <= 0) throw std::runtime_error(name + " is gone");
      read_.append(bytes, size_t(count));
    }
    const std::string line = read_.substr(0, end);
    read_.erase(0, end + 1);
    return line;
  }

  std::filesystem::path folder_;
  pid_t program_ = 0;
  int line_ = -1;
  std::string read_;
};
