#include <malloc.h>
#include <sys/resource.h>

#include <boost/asio/signal_set.hpp>
#include <filesystem>

#include "server/files.h"
#include "server/listener.h"
#include "server/log.h"
#include "server/options.h"
#include "server/order_desk.h"
#include "server/orders.h"

using namespace velomir::server;

namespace {

// Each connection takes a file. The last tenth is for everything else, such as telling players to wait.
size_t MostConnections() {
  rlimit files{};
  getrlimit(RLIMIT_NOFILE, &files);
  files.rlim_cur = files.rlim_max;
  setrlimit(RLIMIT_NOFILE, &files);
  getrlimit(RLIMIT_NOFILE, &files);
  return files.rlim_cur / 10 * 9;
}

void Run(const Options& options) {
  Json settings = ReadJsonFile(options.assets + "/settings.json");
  Tables tables(ReadJsonFile(options.assets + "/tables.json"));
  Database database(options.database);
  Game game(database, tables, ReadJsonFile(options.assets + "/operation.json"), {options.clockShift});
  game.signInKey = settings.value("signInKey", "");

  boost::asio::io_context context(1);
  Listener listener(context, options.port, game, {settings.at("cipherKey"), settings.at("cipherVector")},
                    MostConnections());
  const OrderDesk desk(context, options.database, [&](const std::string& order) {
    try {
      listener.Commit();
      return Json::object({{"done", SetStatus(database, Json::parse(order))}}).dump();
    } catch (const std::exception& error) {
      return Json::object({{"refusal", error.what()}}).dump();
    }
  });
  boost::asio::signal_set signals(context, SIGINT, SIGTERM);
  signals.async_wait([&](auto, int) { context.stop(); });

  // Whoever started us waits for this line.
  fmt::print("ws://127.0.0.1:{}\n", listener.Port());
  std::fflush(stdout);
  context.run();
  game.Commit();
}

void SetOrder(const Options& options) {
  const Json order = {{"id", options.order}, {"status", options.status}, {"reason", options.reason}};
  std::string done;
  if (const auto answer = OrderDesk::Ask(options.database, order.dump())) {
    const Json outcome = Json::parse(*answer);
    if (outcome.contains("refusal")) throw std::runtime_error(outcome["refusal"]);
    done = outcome["done"];
  } else {
    if (!std::filesystem::exists(options.database))
      throw std::runtime_error("There is no " + options.database);
    Database database(options.database);
    done = SetStatus(database, order);
  }
  fmt::print("{}\n", done);
}

// Each statement gives back what it took. Asking the system for it anew took half of the server's time.
void KeepMemory() {
  mallopt(M_TOP_PAD, 1 << 20);
  mallopt(M_TRIM_THRESHOLD, 1 << 26);
}

}  // namespace

int main(int count, char** texts) try {
  KeepMemory();
  Options options;
  if (ReadOptions(count, texts, options)) options.order ? SetOrder(options) : Run(options);
  return 0;
} catch (const OldDatabase& error) {
  Log("{}", error.what());
  return 3;
} catch (const std::exception& error) {
  Log("{}", error.what());
  return 1;
}
