/*
 * Starts the server from the command line and lets it run until a signal ends it. The words become
 * Options, the ending signals are blocked, and only then is the Server built; main() prints its
 * ports and sleeps until a signal comes. With --console a second thread passes lines from standard
 * input to the server. The two threads share the server and the mutex atConsole, and the second
 * one ends the program by sending a signal that the first one waits for.
 */
#include <malloc.h>
#include <unistd.h>

#include <charconv>
#include <csignal>
#include <cstdio>
#include <iostream>
#include <mutex>
#include <thread>

#include "server/Server.h"

namespace {

constexpr const char* kUsage =
    "server [options]\n"
    "  --game-port N   (19165)  0 picks a free one\n"
    "  --data-port N   (19180)  for data and music\n"
    "  --billing-port N (19166) for reports of purchases; also free where the others are\n"
    "  --billing-public these may come from other machines, too: everybody who reaches the port is believed\n"
    "  --delay MS      as if all clients were so far away, each way\n"
    "  --keep FILE     the players are kept in FILE.db; without it they are gone at the end\n"
    "  --world         the clients are of the world edition: in Portuguese, English and Spanish\n"
    "  --console       reads one command a line from standard input; help lists them\n";

struct Options {
  int gamePort = 19165, dataPort = 19180;
  int billingPort = -1;  // -1: not said
  std::string delay, keep;
  bool console = false, isWorldEdition = false, isBillingPublic = false;
};

int port(const std::string& text) {
  uint16_t value = 0;
  const char* const end = text.data() + text.size();
  // The whole text has to be a number that fits 16 bits, so "", "80x", "-1" and "70000" are all
  // refused. Comparing pointer and error together checks both that it could be read and that
  // nothing is left over.
  if (std::from_chars(text.data(), end, value) != std::from_chars_result{end, std::errc()})
    throw std::invalid_argument("not a port: " + text);
  return value;
}

Options parse(int count, char** words) {
  Options options;
  for (int i = 1; i < count; ++i) {
    const std::string word = words[i];
    if (word == "--console" || word == "--world" || word == "--billing-public") {
      (word == "--console" ? options.console
       : word == "--world" ? options.isWorldEdition
                           : options.isBillingPublic) = true;
      continue;
    }
    // Looked at before the value is taken, so that a misspelt option at the end is called unknown
    // and not said to need a value.
    if (word != "--game-port" && word != "--data-port" && word != "--billing-port" && word != "--delay" &&
        word != "--keep")
      throw std::invalid_argument("unknown option: " + word);
    if (++i == count) throw std::invalid_argument(word + " needs a value");
    if (word == "--delay") options.delay = words[i];
    if (word == "--keep") options.keep = words[i];
    if (word == "--game-port") options.gamePort = port(words[i]);
    if (word == "--data-port") options.dataPort = port(words[i]);
    if (word == "--billing-port") options.billingPort = port(words[i]);
  }
  // Only after the loop, since the options come in any order. With --game-port 0 alone it becomes
  // 0 and a free port is taken; with both others fixed it is 19166. A port that was given stays,
  // even 0.
  if (options.billingPort < 0) options.billingPort = options.gamePort && options.dataPort ? 19166 : 0;
  return options;
}

std::mutex atConsole;  // while a line runs, and for good once the server ends

void readConsole(server::Server& server) {
  // The end of the input counts like "quit": both leave the loop and end the server.
  for (std::string line; std::getline(std::cin, line) && line != "quit";) {
    if (line.find_first_not_of(' ') == line.npos) continue;
    const std::lock_guard guard(atConsole);
    // A command that fails costs only its own line: the error is printed and the next line is
    // read.
    try {
      std::cout << server.command(line) << std::endl;
    } catch (const std::exception& e) {
      std::cout << "error " << e.what() << std::endl;
    }
  }
  // The signal is blocked in this thread too, so it stays pending until main() takes it with
  // sigwait(), and the server ends the same way as by a signal from outside.
  kill(getpid(), SIGTERM);
}

}  // namespace

int main(int count, char** words) {
  try {
    // Before parse(), so that help is shown even when another word would be refused.
    for (int i = 1; i < count; ++i)
      if (words[i] == std::string("--help")) return std::cout << kUsage, 0;
    const Options options = parse(count, words);
    // Setting the threshold by hand also stops glibc from raising it by itself after large blocks
    // have been freed.
    constexpr int kLarge = 1 << 20;  // a picture to look at: its memory goes back to the system at once
    ::mallopt(M_MMAP_THRESHOLD, kLarge);

    // Taken here and by no other thread, so that the players are saved whatever ends the server.
    sigset_t ends;
    sigemptyset(&ends);
    for (int signal : {SIGINT, SIGTERM, SIGHUP}) sigaddset(&ends, signal);
    // Must come before the server is built: threads inherit the mask of the one that starts them,
    // and one without it could be ended by the signal at once.
    pthread_sigmask(SIG_BLOCK, &ends, nullptr);

    server::Server server(options.gamePort, options.dataPort, options.keep, {}, options.billingPort,
                          options.isBillingPublic);
    if (options.isWorldEdition) server.command("edition world");
    if (!options.delay.empty()) server.command("delay " + options.delay);
    // The ports are asked from the server, since with 0 only it knows which ones it got. The flush
    // at the end shows them at once to a program that reads them through a pipe.
    std::cout << "game " << server.gamePort() << "\ndata " << server.dataPort() << "\nbilling "
              << server.billingPort() << std::endl;
    // Detached, because it may sit in getline() for ever and couldn't be joined.
    if (options.console) std::thread(readConsole, std::ref(server)).detach();
    int signal = 0;
    sigwait(&ends, &signal);
    // Waits for a command that still runs, and is not unlocked again. The server is destroyed at
    // the end of this block, and a later line from the console must not reach it.
    atConsole.lock();
  } catch (const std::exception& e) {
    std::cerr << e.what() << '\n';
    return 1;
  }
}
