/*
 * Runs the network on a thread of its own and hands console lines and measurements over to it; the
 * caller waits for the result.
 */
#include "server/Server.h"

#include <future>
#include <thread>

#include "content/Built.h"
#include "server/World.h"
#include "server/processorTime.h"

namespace server {

struct Server::Running {
  Running(int gamePort, int dataPort, int billingPort, bool isBillingPublic, const std::string& keptIn,
          content::Built content)
      : content(std::move(content)),
        network(gamePort, dataPort, billingPort, isBillingPublic),
        world(network, keptIn, this->content),
        thread([this] { network.run(); }) {}
  ~Running() {
    // run() has to return before join can, and the thread must be gone before world and network
    // are destroyed.
    network.stop();
    thread.join();
  }

  template <class Answer>
  Answer ask(std::function<Answer()> question) {
    std::packaged_task<Answer()> task(std::move(question));
    auto answer = task.get_future();
    // The reference to the local task holds because get() waits until it has run. An exception
    // from the question comes out of get() as well.
    network.post([&task] { task(); });
    return answer.get();
  }

  // The order matters: world uses content and network, and the thread starts last, when all of
  // them are ready.
  const content::Built content;
  Network network;
  World world;
  std::thread thread;
};

Server::Server(int gamePort, int dataPort, const std::string& keptIn, const std::filesystem::path& built,
               int billingPort, bool isBillingPublic)
    : running_(std::make_unique<Running>(gamePort, dataPort, billingPort, isBillingPublic, keptIn,
                                         built.empty() ? content::Built() : content::Built(built))) {}

// Defined here, where Running is complete, as unique_ptr needs.
Server::~Server() = default;

int Server::gamePort() const { return running_->network.gamePort(); }
int Server::dataPort() const { return running_->network.dataPort(); }
int Server::billingPort() const { return running_->network.webPort(); }

std::string Server::command(std::string_view line) {
  return running_->ask<std::string>([&] { return running_->world.command(line); });
}

double Server::processorSeconds() {
  return running_->ask<double>([] { return processorTime() / 1000; });
}

}  // namespace server
