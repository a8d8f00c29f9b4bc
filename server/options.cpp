#include "server/options.h"

#include <fmt/format.h>

#include <cstdlib>
#include <filesystem>
#include <stdexcept>
#include <string_view>

namespace velomir::server {
namespace {

constexpr std::string_view kHelp = R"(velomir-server: the game server for one machine

  --port N        listen on 127.0.0.1:N; 0 takes any free port and prints it (8100). A proxy that brings players
                  from elsewhere names their addresses in X-Forwarded-For, so that limits hold for each
  --database F    where players are kept (data/server.db)
  --assets D      the built assets (VELOMIR_ASSETS, or the folder beside that of the program)
  --clock-shift S move the server's clock by S seconds

Orders of cash and gift cards wait for you in the database, the most urgent first:
  sqlite3 -readonly data/server.db 'SELECT * FROM waiting_orders'
Say how each stands, also while the server runs; players see it within seconds:
  velomir-server --order 7 --status sent        the money or the card is on its way
  velomir-server --order 7 --status paid        it has arrived
  velomir-server --order 7 --status pending     it takes longer, but not beyond the day on which it is due
  velomir-server --order 7 --status refused --reason 'PayPal knows no account with this address.'
                                                the price goes back, and the player reads the reason, which has
                                                50 letters at most. "violation" does the same for orders that
                                                break the rules
You read whose order that was, and how it stood. What was sent is never pending again, and what was paid stays so.
Never write into the database yourself while the server runs: players would have to wait for you.

Say "sent" before you send the money: an order that still waits when it is due is refused, and its price goes back,
as players are told. It is due after the days of "orderPendingTime" in the table PpCard, and what is ordered
for diamonds after those of "orderDays" in the table Common.

Copy the database before an update of the server, while it stands still: an older server doesn't take back what a
newer one has opened.

In operation.json, among the assets, "update" names versions of the game: players are offered the "newest",
read its "news" and may go on with theirs, down to the "oldest". Start the server anew after a change. Newer
tables come to players with their next login. A game that can't read them plays by those that it was built with:
start the server with these once before you change them, or it refuses what they offer.

What older tables have offered is paid for a year. How to withdraw a mistaken reward stands in
assets/tables/README.md.
)";

int64_t Number(std::string_view name, const std::string& text, int64_t least, int64_t most) {
  size_t end = 0;
  int64_t number = 0;
  try {
    number = std::stoll(text, &end);
  } catch (const std::exception&) {
    end = 0;
  }
  if (end == 0 || end != text.size() || number < least || number > most)
    throw std::runtime_error(fmt::format("{} can't be \"{}\"", name, text));
  return number;
}

std::string AssetsFolder() {
  if (const char* folder = std::getenv("VELOMIR_ASSETS"); folder && *folder) return folder;
  return std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path() / "assets";
}

}  // namespace

bool ReadOptions(int count, char** texts, Options& options) {
  for (int i = 1; i < count; i += 2) {
    std::string_view name = texts[i];
    if (name == "--help") {
      fmt::print("{}", kHelp);
      return false;
    }
    if (i + 1 == count) throw std::runtime_error(fmt::format("{} needs a value; see --help", name));
    std::string value = texts[i + 1];
    if (name == "--port")
      options.port = static_cast<uint16_t>(Number(name, value, 0, 65535));
    else if (name == "--database")
      options.database = value;
    else if (name == "--assets")
      options.assets = value;
    else if (name == "--clock-shift")
      options.clockShift = Number(name, value, -1e10, 1e10);
    else if (name == "--order")
      options.order = Number(name, value, 1, INT64_MAX);
    else if (name == "--status")
      options.status = value;
    else if (name == "--reason")
      options.reason = value;
    else
      throw std::runtime_error(fmt::format("Unknown option {}; see --help", name));
  }
  if ((options.order != 0) == options.status.empty())
    throw std::runtime_error("--order and --status belong together; see --help");
  if (options.assets.empty()) options.assets = AssetsFolder();
  return true;
}

}  // namespace velomir::server
