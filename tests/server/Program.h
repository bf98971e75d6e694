/*
 * Starts the server binary that lies beside the running executable, with pipes as its standard
 * input and output, and reads the three ports it prints first. The constructor returns only once
 * that line has been read, so the ports can be used at once. Lines for the console go through
 * say(), which flushes each one. kill() sends SIGKILL, reaps the process and closes both pipes;
 * the destructor calls it too, and a second call does nothing.
 */
#pragma once
#include <fcntl.h>
#include <signal.h>
#include <spawn.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <filesystem>
#include <memory>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

// The server as a program of its own, which can be killed at any moment, and run short of files.
class Program {
 public:
  explicit Program(const std::string& keptIn, rlim_t files = 1024) {
    const auto path = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "server";
    int in[2], out[2];
    if (pipe2(in, O_CLOEXEC) != 0 || pipe2(out, O_CLOEXEC) != 0) throw std::runtime_error("no pipe");
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_adddup2(&actions, in[0], 0);
    posix_spawn_file_actions_adddup2(&actions, out[1], 1);
    std::vector<std::string> words{path, "--game-port", "0",      "--data-port",
                                   "0",  "--console",   "--keep", keptIn};
    std::vector<char*> all;
    for (std::string& each : words) all.push_back(each.data());
    all.push_back(nullptr);
    const int error = posix_spawn(&process_, path.c_str(), &actions, nullptr, all.data(), environ);
    posix_spawn_file_actions_destroy(&actions);
    // The server has its own copies by now. Were out[1] left open here, reading from a dead server
    // would wait for ever instead of ending.
    close(in[0]), close(out[1]);
    if (error != 0) throw std::runtime_error("no server");
    const rlimit limit{files, files};
    prlimit(process_, RLIMIT_NOFILE, &limit, nullptr);
    console_ = fdopen(in[1], "w");
    answers_ = fdopen(out[0], "r");
    if (fscanf(answers_, "game %d data %d billing %d", &gamePort, &dataPort, &billingPort) != 3)
      throw std::runtime_error("the server doesn't say where it is");
  }
  ~Program() { kill(); }
  void say(const char* line) { fputs(line, console_), fflush(console_); }
  void kill() {
    if (process_ == 0) return;
    ::kill(process_, SIGKILL);
    waitpid(std::exchange(process_, 0), nullptr, 0);
    fclose(console_);
    fclose(answers_);
  }

  int megabytes() const {  // of memory, now
    const std::unique_ptr<FILE, int (*)(FILE*)> file(
        fopen(("/proc/" + std::to_string(process_) + "/statm").c_str(), "r"), fclose);
    long all = 0, resident = 0;
    if (!file || fscanf(file.get(), "%ld %ld", &all, &resident) != 2) throw std::runtime_error("no figures");
    // statm counts in pages: 25,600 resident ones of 4,096 bytes are 100 MiB.
    return int(resident * sysconf(_SC_PAGESIZE) >> 20);
  }

  int gamePort = 0, dataPort = 0, billingPort = 0;

 private:
  pid_t process_ = 0;
  FILE *console_ = nullptr, *answers_ = nullptr;
};
