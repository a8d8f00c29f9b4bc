#include "operation.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <nlohmann/json.hpp>
#include <set>

#include "app/protocol/operation.h"
#include "engine/files/files.h"

namespace velomir {
namespace {

// Everything that has to be there, with values of its kind. A list shows one of its entries.
constexpr const char* kShape = R"({
  "conf": {
    "day_begins": 0,
    "redeem_cash": { "currency": "", "currency_code": "", "diamond_rate": 0, "min_amount": 0, "max_amount": 0 },
    "invite": { "invited_credit": 0 },
    "reward": [{ "number": 0, "type": 0, "value": 0, "probability": 0 }],
    "shop": [{ "price": 0, "tickets": 0 }],
    "daily_free": 0, "sale_rate": 0, "sale_max": 0, "ad_cnt": 0, "ad_wait_time": 0,
    "paypal_trial": {
      "ads_cooldown_time": 0, "ads_daily_limit": 0, "ads_cooling_time_threshold": 0,
      "ads_reduce_time": 0, "first_redeem_usd": 0, "require_friends_count": 0, "require_online_time": 0
    }
  },
  "server": {
    "country": "", "gift_regions": {}, "currencies": { "USD": 1 }, "video_cents": 0,
    "update": { "newest": "", "oldest": "", "news": "", "url": "" },
    "interstitial_percent": 0, "commission_percent": 0, "raffle_pool": 0, "raffle_reveal_seconds": 0,
    "gifts": [{
      "country": "", "provider": "",
      "gifts": [{ "id": 0, "currency": "", "type": "", "amount": 0, "expire": 0 }]
    }]
  }
})";

// Divided by, or promised to players.
const std::set<std::string> kNeverZero = {"diamond_rate", "raffle_pool", "daily_free", "ad_cnt"};

// The line of each value of a sound JSON text, by its path such as "/server/gifts/0".
class Lines {
 public:
  explicit Lines(std::string_view text) : text_(text) { Read(""); }
  int Find(const std::string& path) const { return lines_.at(path); }

 private:
  void Read(const std::string& path) {
    const char sign = Next();
    lines_[path] = line_;
    if (sign == '"') {
      ReadText();
    } else if (sign == '{' || sign == '[') {
      ++at_;
      for (int i = 0; Next() != '}' && text_[at_] != ']'; ++i) {
        const std::string name = sign == '{' ? ReadText() : std::to_string(i);
        if (Next() == ':') ++at_;
        Read(path + "/" + name);
        if (Next() == ',') ++at_;
      }
      ++at_;
    } else {
      at_ = std::min(text_.find_first_of(",]} \r\n\t", at_), text_.size());
    }
  }
  // Of what stands next behind white space.
  char Next() {
    for (; at_ < text_.size() && std::string_view(" \r\n\t").find(text_[at_]) != std::string_view::npos;
         ++at_)
      line_ += text_[at_] == '\n';
    return at_ < text_.size() ? text_[at_] : '}';
  }
  std::string ReadText() {
    const std::size_t from = ++at_;
    for (; text_[at_] != '"'; ++at_) at_ += text_[at_] == '\\';
    return std::string(text_.substr(from, at_++ - from));
  }

  std::string_view text_;
  std::size_t at_ = 0;
  int line_ = 1;
  std::map<std::string, int> lines_;
};

class Reader {
 public:
  Reader(std::string file, std::vector<std::string>& complaints)
      : file_(std::move(file)), complaints_(complaints) {}

  Json Read() {
    const auto text = ReadFile(file_);
    if (!text) return complaints_.push_back(file_ + ": this file is missing"), Json();
    try {
      const Json operation = Json::parse(*text);
      const Lines lines(*text);
      lines_ = &lines;
      const std::size_t before = complaints_.size();
      Compare(operation, Json::parse(kShape), "");
      if (complaints_.size() == before) CheckGame(operation["conf"]);
      if (complaints_.size() == before) CheckRegions(operation["server"]);
      if (complaints_.size() == before) CheckMoney(operation);
      return operation;
    } catch (const Json::parse_error& error) {
      std::string reason = error.what();
      reason.erase(0, reason.find(": ", reason.find("column")) + 2);
      if (reason.find("UTF-8") != reason.npos)
        reason = "holds letters that aren't UTF-8: save the file as that";
      const auto line =
          1 + std::count(text->begin(), text->begin() + std::min(error.byte, text->size()), '\n');
      complaints_.push_back(fmt::format("{}:{}: {}", file_, line, reason));
      return {};
    }
  }

 private:
  void Complain(const std::string& path, const std::string& text) {
    complaints_.push_back(fmt::format("{}:{}: {}", file_, lines_->Find(path), text));
  }

  void Compare(const Json& found, const Json& shape, const std::string& path) {
    const std::string name = path.substr(path.rfind('/') + 1);
    if (found.is_number() != shape.is_number() || found.is_string() != shape.is_string() ||
        found.is_object() != shape.is_object() || found.is_array() != shape.is_array())
      return Complain(path, fmt::format("\"{}\" should be like {}", name, shape.dump()));
    if (shape.is_array())
      for (std::size_t i = 0; i < found.size(); ++i)
        Compare(found[i], shape[0], fmt::format("{}/{}", path, i));
    if (found.is_number() && found < (kNeverZero.contains(name) ? 1 : 0))
      Complain(path, fmt::format("\"{}\" is too small", name));
    if (!shape.is_object()) return;
    for (const auto& [key, value] : shape.items()) {
      if (found.contains(key))
        Compare(found[key], value, path + "/" + key);
      else
        Complain(path, fmt::format("\"{}\" is missing here", key));
    }
  }

  // One part that the game can't read would keep every player out.
  void CheckGame(const Json& conf) {
    for (const auto& [name, value] : conf.items()) {
      Conf read;
      if (!FromJson(Json{{name, value}}, read))
        Complain("/conf/" + name, fmt::format("the game can't read \"{}\"", name));
    }
    if (conf["day_begins"] > 23) Complain("/conf/day_begins", "a day begins at an hour from 0 to 23");
  }

  // Players there would be offered another country's.
  void CheckRegions(const Json& server) {
    for (const auto& [country, age] : server["gift_regions"].items()) {
      const auto isThere = [&](const Json& offer) {
        return offer["country"] == country && !offer["gifts"].empty();
      };
      if (std::ranges::none_of(server["gifts"], isThere))
        Complain("/server/gift_regions/" + country, fmt::format("\"gifts\" has no card for {}", country));
    }
  }

  void CheckMoney(const Json& operation) {
    const Json& server = operation["server"];
    if (operation["conf"]["reward"].size() != 3) Complain("/conf/reward", "the raffle has three prizes");
    CheckCurrency(server, operation["conf"]["redeem_cash"]["currency_code"], "/conf/redeem_cash");
    std::set<int> ids;
    for (std::size_t i = 0; i < server["gifts"].size(); ++i) {
      const Json& gifts = server["gifts"][i]["gifts"];
      for (std::size_t k = 0; k < gifts.size(); ++k) {
        const std::string path = fmt::format("/server/gifts/{}/gifts/{}", i, k);
        const int id = gifts[k]["id"];
        if (id <= 0) Complain(path, "a gift card's id is above zero");
        if (!ids.insert(id).second) Complain(path, fmt::format("another gift card has the id {}, too", id));
        CheckCurrency(server, gifts[k]["currency"], path);
      }
    }
  }
  void CheckCurrency(const Json& server, const std::string& currency, const std::string& path) {
    if (server["currencies"].value(currency, 0.) <= 0)
      Complain(path, fmt::format("\"currencies\" has to say how many {} make a dollar", currency));
  }

  std::string file_;
  std::vector<std::string>& complaints_;
  const Lines* lines_ = nullptr;
};

}  // namespace

Json ReadOperation(const std::string& file, std::vector<std::string>& complaints) {
  return Reader(file, complaints).Read();
}

double DiamondsOfDollar(const Json& operation) {
  return operation.at("conf").at("redeem_cash").at("diamond_rate");
}

}  // namespace velomir
