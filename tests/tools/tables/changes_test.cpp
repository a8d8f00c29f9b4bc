#include <gmock/gmock.h>

#include <cmath>
#include <deque>
#include <fstream>
#include <optional>
#include <random>
#include <ranges>

#include "checks.h"
#include "operation.h"
#include "places/places.h"
#include "server/files.h"
#include "server/game.h"
#include "server/log.h"
#include "server/text.h"
#include "server/videos.h"
#include "support/noon.h"
#include "support/temporary_folder.h"

// Whoever runs the game may change any number while people play: what was offered is paid, and nobody loses
// what they have.

namespace velomir {
namespace {

using server::kDaySeconds;
using server::TableRow;
using server::Tables;

struct Chance {
  std::mt19937 random;
  int Pick(std::size_t count) { return static_cast<int>(random() % count); }
  double Draw(double low, double high) { return low + (high - low) * random() / 4294967296.; }
  bool Happens(double chance) { return Draw(0, 1) < chance; }
};

// --- Who runs the game

// Makes changes that the build accepts.
class Operator {
 public:
  explicit Operator(Chance& chance) : chance_(chance) { NameVersion(); }

  void ChangeTables() {
    for (int left = 1 + chance_.Pick(30); left > 0; --left) {
      Json changed = tables;
      auto table = changed.begin();
      std::advance(table, chance_.Pick(changed.size()));
      if (table->empty() || table.key() == "QMLanguage" || table.key() == "FixedParty") continue;
      chance_.Happens(0.8) ? ChangeNumber((*table)[chance_.Pick(table->size())]) : ChangeRows(*table);
      if (IsSound(changed)) tables = std::move(changed);
    }
    if (chance_.Happens(0.2)) AddBalance("DiamondOutput", "diamondInterval", 20000);
    if (chance_.Happens(0.2)) AddBalance("GpCard", "level", 0.3);
    NameVersion();
  }
  void ChangeOperation() {
    Json changed = operation;
    for (const char* part : {"conf", "server"}) ChangeNumber(changed[part]);
    changed["server"]["gift_regions"] = operation["server"]["gift_regions"];  // the law comes before promises
    changed["conf"]["day_begins"] = operation["conf"]["day_begins"];  // or players wait for their next day
    const std::filesystem::path file = folder_.path / "operation.json";
    std::ofstream(file) << changed.dump();
    std::vector<std::string> complaints;
    ReadOperation(file, complaints);
    if (complaints.empty()) operation = std::move(changed);
  }

  Json tables = Document(InSource("assets/tables")).json;
  Json operation = server::ReadJsonFile(InSource("assets/operation.json"));

 private:
  void NameVersion() { tables["Version"] = {{{"id", 1}, {"key", "version " + std::to_string(++version_)}}}; }
  // One somewhere in it.
  void ChangeNumber(Json& json) {
    if (json.is_structured() && !json.empty()) {
      auto part = json.begin();
      std::advance(part, chance_.Pick(json.size()));
      return ChangeNumber(*part);
    }
    if (!json.is_number()) return;
    constexpr double kFactors[] = {0, 0.1, 0.5, 0.9, 1.1, 2, 5};
    const double number = json.get<double>() * kFactors[chance_.Pick(std::size(kFactors))];
    json.is_number_integer() ? json = std::llround(number) : json = number;
  }
  void ChangeRows(Json& rows) {
    const int row = chance_.Pick(rows.size()), other = chance_.Pick(rows.size());
    switch (chance_.Pick(4)) {
      case 0:
        return std::swap(rows[row], rows[other]);
      case 1:
        std::swap(rows[row], rows[other]);
        return std::swap(rows[row]["id"], rows[other]["id"]);
      case 2:
        return rows.erase(row), void();
      default:
        Json added = rows[row];
        added["id"] = rows.back()["id"].get<int>() + 1;
        ChangeNumber(added);
        rows.push_back(std::move(added));
    }
  }
  // Players who have less get something else from now on.
  void AddBalance(const char* table, const char* column, double most) {
    Json changed = tables;
    Json& rows = changed[table];
    Json added = rows[0];
    added[column] = std::min(chance_.Draw(0, most), rows[0][column].get<double>() / 2);
    ChangeNumber(added);
    rows.insert(rows.begin(), std::move(added));
    int id = 0;
    for (Json& row : rows) row["id"] = ++id;
    if (IsSound(changed)) tables = std::move(changed);
  }
  bool IsSound(const Json& changed) {
    Document document = sound_;
    document.json = changed;
    try {
      CheckShape(document);
      if (document.complaints.empty()) CheckPromises(document);
    } catch (const std::out_of_range&) {
      return false;  // about a row that the sheets don't have
    }
    return document.complaints.empty();
  }

  Chance& chance_;
  const Document sound_{InSource("assets/tables")};
  TemporaryFolder folder_;
  int version_ = 0;
};

struct World {
  explicit World(unsigned seed) : chance{std::mt19937(seed)} { Start(); }

  void Start() {
    const int64_t shift = game ? game->clock.shift + 1 : kNoon - std::time(nullptr);
    if (game) game->Commit();
    game.reset();
    rules.emplace(manager.tables);
    game.emplace(database, *rules, manager.operation, server::Clock{shift});
    game->signInKey = "key";
    ++starts;
    if (given.empty() || given.back().Version() != rules->Version()) given.push_back(*rules);
  }
  void Pass(int seconds) { game->clock.shift += seconds; }

  Chance chance;
  Operator manager{chance};
  server::Database database{":memory:"};
  std::optional<Tables> rules;
  std::optional<server::Game> game;
  int starts = 0;
  std::vector<Tables> given;  // all that the server has had
};

// --- Who plays

// What the game has offered, by the tables of then.
struct Offer {
  std::string kind;
  std::string type;  // none until its amount is drawn
  Json data;
  std::string tables;
  int64_t time = 0;
  bool isFree = false;
  double amount = 0;
};

class Player {
 public:
  explicit Player(World& world)
      : world_(world), uid_(server::RandomText(16)), secret_(server::RandomText(40)) {
    OpenGame();
    Ask("C2S_set_personal", {{"birth", "1990-05"}});
  }

  // Its tables are the server's, unless it can't read these. One that was left open goes on without a
  // connection.
  void OpenGame() {
    if (!isOffline_ || world_.chance.Happens(0.5)) {
      if (!tables_ || world_.chance.Happens(0.8)) tables_.emplace(Json::parse(world_.rules->Document()));
      LogIn();
    }
    CollectTimeAway();
  }
  void CloseGame() { left_ = Now(); }

  void PlayRound() {
    KeepConnected();
    world_.Pass(240);
    PlayCards();
    OfferDiamonds("combo", "comboDiamondMax");
    OfferDiamonds("diamondCover", "diamondCoverLimit");
    OfferDiamonds("rocket", "rocketDiamondMax");
    OfferCash();
    if (world_.chance.Happens(0.6)) Win();
    Spin();
    OfferTicket();
    OfferTasks();
    BuyThemes();
  }
  void Collect() {
    KeepConnected();
    for (Offer& offer : offers_) Draw(offer);
    std::vector<Offer> later;
    for (const Offer& offer : std::exchange(offers_, {})) {
      if (world_.chance.Happens(0.6))
        Pay(offer);
      else
        (CanBeClosed(offer) && world_.chance.Happens(0.1) ? closed_ : later).push_back(offer);
    }
    offers_.insert(offers_.begin(), later.begin(), later.end());
    HearReceipts();
  }

  void EnterCode(const Player& inviter) { Ask("C2S_invited", {{"code", inviter.code_}}); }
  void Lie();

 private:
  int64_t Now() const { return world_.game->clock.Now(); }

  Json Ask(const std::string& type, const Json& data = nullptr, int64_t time = 0,
           const std::string& tables = "") {
    Json message = {{"type", type}, {"data", data}, {"tables", tables.empty() ? tables_->Version() : tables}};
    message["time"] = time ? time : Now();
    for (const std::string& text : world_.game->Handle(session_, message.dump())) {
      Json answer = Json::parse(text);
      if (answer["type"] == "S2C" + type.substr(3)) return answer;
    }
    return nullptr;
  }
  // What the phone keeps until the server has it.
  void Send(Offer request) {
    kept_.push_back(std::move(request));
    if (!isOffline_) SendKept();
  }
  void SendKept() {
    for (const Offer& one : std::exchange(kept_, {})) {
      const Json answer = Ask(one.type, one.data, one.time, one.tables);
      EXPECT_EQ(answer["err"], nullptr) << one.kind << " " << one.data << " of " << one.tables << ", "
                                        << (Now() - one.time) / 3600. << " hours ago";
      if (!answer["data"].is_object()) continue;
      credit_ = answer["data"].value("credit", credit_);
      cash_ = answer["data"].value("spec_coin", cash_);
    }
  }
  void KeepConnected() {
    const bool isOver = starts_ != world_.starts || day_ != world_.game->clock.Day();
    if (isOffline_ ? world_.chance.Happens(0.2) : isOver) return LogIn();
    CheckDate();
    isOffline_ = isOffline_ || world_.chance.Happens(0.03);
  }
  int64_t GetDate() const { return (Now() + zone_ * 3600) / kDaySeconds; }
  void CheckDate() {
    if (isOffline_ || std::exchange(date_, GetDate()) == date_) return;
    daily_.clear();
    std::erase_if(claimed_, [](const std::string& task) { return task.starts_with("1 "); });
    missed_ += std::exchange(challenge_, true);
  }
  void LogIn() {
    isOffline_ = false;
    session_ = {};
    starts_ = world_.starts;
    const Json login = Ask("C2S_reg_login", {{"info", {{"tz", zone_}}},
                                             {"crypt_info", {{"uid", uid_}, {"secret", secret_}}}})["data"];
    conf_ = login["conf"];
    credit_ = login["basic"]["credit"];
    cash_ = login["basic"]["SPEC_COIN"]["PP"];
    days_ = login["login_days"];
    signIn_ = login["daily_sign_in"];
    checkIn_ = login["basic"]["daily_check_in"];
    hasGifts_ = login["basic"]["gifts_switch"];
    code_ = login["invite_code"];
    SendKept();
    CheckReached(login);
    CheckDate();
    if (std::exchange(day_, world_.game->clock.Day()) == day_) return;
    today_.clear();
    CollectDay();
  }

  // It stays, whatever the tables ask for now.
  void CheckReached(const Json& login) {
    const auto& steps = tables_->Rows("ScoreSettle");
    best_ = std::max(best_, 40 * steps[0].Number("score") + 20 * steps[2].Number("score"));
    Ask("C2S_preferences", {{"max_score", best_}});
    const Json ranking = Ask("C2S_ranking_v2", {{"personal_only", true}})["data"]["cur_season"];
    const std::pair<const char*, double> reached[] = {
        {"active days", login["preferences"]["allActiveDays"]},
        {"friends' diamonds", login["invite_wakeup"]["summary"]["total"]},
        {"best score", ranking["personal_ranking"].value("score", 0.)}};
    for (const auto& [name, now] : reached) EXPECT_GE(now, std::exchange(reached_[name], now)) << name;
  }

  void Watch() {
    const std::string id = server::RandomText(20);
    Send({.kind = "video",
          .type = "C2S_video_watched",
          .data = {{"id", id}, {"proof", server::Sign("key", "video:" + uid_ + ":" + id)}},
          .time = Now()});
    Count("Watch_N_videos");
  }
  void Count(const std::string& what, int count = 1) {
    daily_[what] += count;
    ever_[what] += count;
  }
  int CountWaiting(const std::string& kind) const {
    return static_cast<int>(std::ranges::count(offers_, kind, &Offer::kind));
  }

  // --- Offers

  Offer Make(const std::string& kind, bool isCash, double amount, const char* table, size_t row,
             const char* column) {
    return {.kind = kind,
            .type = isCash ? "C2S_update_spec_coin" : "C2S_update_credit",
            .data = {{"change", amount}, {"conf_pos", {table, row, column}}},
            .tables = tables_->Version(),
            .time = Now(),
            .amount = amount};
  }
  void Pay(const Offer& offer) {
    if (!offer.isFree) {
      world_.Pass(30);
      Watch();
    }
    const bool isToday = world_.game->clock.DayOf(offer.time) == world_.game->clock.Day();
    if (isToday && offer.kind != "combo") ++today_[offer.kind];
    ++ever_[offer.kind];
    if (offer.kind == "cash" || offer.kind == "milestone") {
      ++cashSinceBig_;
      canBeFree_ = !offer.isFree;
    }
    if (offer.type == "C2S_update_credit" && offer.kind != "big diamonds") ++diamondsSinceBig_;
    (offer.type == "C2S_update_credit" ? credit_ : cash_) += offer.amount;
    Send(offer);
  }
  // The player closes it after its video has begun, and the phone tells much later that it was watched.
  static bool CanBeClosed(const Offer& offer) {
    constexpr const char* kOfRound[] = {"combo",        "diamondCover", "rocket",
                                        "big diamonds", "cash",         "big cash"};
    return !offer.isFree && std::ranges::count(kOfRound, offer.kind) > 0;
  }
  void HearReceipts() {
    std::erase_if(closed_, [&](const Offer& offer) { return Now() - offer.time > kDaySeconds; });
    std::vector<Offer> later;
    for (const Offer& offer : std::exchange(closed_, {}))
      world_.chance.Happens(0.3) ? Pay(offer) : later.push_back(offer);
    closed_ = std::move(later);
  }

  void PlayCards() {
    const auto& rows = tables_->Rows("EverydayDiamondNew");
    const TableRow& row = rows[std::min<size_t>(days_, rows.size()) - 1];
    for (int card = 0; card < 8 && cardsPaid_[day_] < row.Number("everydayLimit"); ++card) {
      const double amount = row.Number(card % 2 ? "showCoverReward" : "pushCoverReward") * (1 + card % 3 / 2);
      cardsPaid_[day_] += amount;
      Offer offer = Make("card played", false, amount, "EverydayDiamondNew", row.Index(), "diamondRange");
      offer.isFree = true;
      Pay(offer);
    }
  }

  // What a round offers may be drawn later, by the tables of then.
  void Add(const std::string& kind) {
    offers_.push_back({.kind = kind});
    if (world_.chance.Happens(0.7)) Draw(offers_.back());
  }
  void Draw(Offer& offer) {
    if (offer.type.empty()) offer = offer.kind == "cash" ? DrawCash() : DrawDiamonds(offer.kind);
  }
  // The row that holds at a balance.
  const TableRow& FindRow(const char* table, const char* limit, double balance) const {
    const auto& rows = tables_->Rows(table);
    return *std::ranges::find_if(rows, [&](const TableRow& one) { return one.Number(limit) >= balance; });
  }
  bool IsBigDrawn(const std::string& kind, int rewards, const char* needed, const char* limit) {
    const auto closed = std::ranges::count(closed_, kind, &Offer::kind);
    return rewards >= tables_->Constant(needed) &&
           today_[kind] + CountWaiting(kind) + static_cast<double>(closed) < tables_->Constant(limit);
  }

  // Combos are counted when they are offered.
  void OfferDiamonds(const std::string& kind, const char* limit) {
    const bool isCombo = kind == "combo";
    if (today_[kind] + (isCombo ? 0 : CountWaiting(kind)) >= tables_->Constant(limit)) return;
    today_[kind] += isCombo;
    Add(kind);
  }
  Offer DrawDiamonds(const std::string& kind) {
    const TableRow& row = FindRow("DiamondOutput", "diamondInterval", credit_);
    const bool isBig =
        IsBigDrawn("big diamonds", diamondsSinceBig_, "diamondSpreedNeedRewardTimes", "diamondSpreedLimit");
    const auto [low, high] = row.Range(isBig ? "spreeReward" : kind + "Reward");
    const double amount = std::floor(world_.chance.Draw(low, high + 1));
    if (isBig) diamondsSinceBig_ = 0;
    return isBig ? Make("big diamonds", false, amount, "DiamondOutput", row.Index(), "spreeReward")
                 : Make(kind, false, amount, "AppCommon", 3, "staticValue");
  }

  bool IsFreeDrawn() {
    const auto isDrawn = [](const Offer& one) { return IsCash(one) && !one.type.empty(); };
    const auto isFree = [](const Offer& one) { return IsCash(one) && one.isFree; };
    return ever_["cash"] + ever_["milestone"] + ever_["big cash"] + std::ranges::count_if(offers_, isDrawn) <
               3 ||
           (canBeFree_ && std::ranges::none_of(offers_, isFree) &&
            world_.chance.Happens(tables_->Constant("freePaypalRewardRate")));
  }
  static bool IsCash(const Offer& offer) {
    return offer.kind == "cash" || offer.kind == "big cash" || offer.kind == "milestone";
  }
  void OfferCash() {
    const auto isRoom = [&](int id, double taken) {
      return taken < tables_->FindId("QMGpCardConst", id)->Number("staticValue");
    };
    const auto waiting = static_cast<double>(std::ranges::count_if(offers_, &IsCash));
    if (isRoom(1, cash_) && isRoom(2, today_["cash"] + today_["big cash"] + today_["milestone"] + waiting))
      Add("cash");
  }
  Offer DrawCash() {
    const char* table = ever_["cash"] < 20 ? "GpCard" : "GpCardRedeem";  // since the first order
    const TableRow& row = FindRow(table, "level", cash_);
    const bool isBig =
        row.Number("spreeReward") > 0 &&
        IsBigDrawn("big cash", cashSinceBig_, "paypalSpreedNeedRewardTimes", "paypalSpreedLimit");
    auto [low, high] = row.Range("rewardRange");
    const double average = row.Number("rewardAverage");
    if (low < high) (world_.chance.Happens((high - average) / (high - low)) ? high : low) = average;
    const double cents = std::floor(world_.chance.Draw(low, high) * 100 + world_.chance.Draw(0, 1));
    const double amount = isBig ? row.Number("spreeReward") : cents / 100;
    const bool isFree = !isBig && IsFreeDrawn();
    if (isBig) cashSinceBig_ = 0;
    Offer offer = Make(isBig ? "big cash" : "cash", true, amount, table, row.Index(), "rewardRange");
    offer.isFree = isFree;
    return offer;
  }

  void Win() {
    Count("Win_N_Times_in_Common_Mode");
    const auto& steps = tables_->Rows("LongTermReward");
    if (milestone_ < steps.size() &&
        ever_["Win_N_Times_in_Common_Mode"] >= steps[milestone_].Number("winTimes")) {
      const bool isFree = IsFreeDrawn();
      offers_.push_back(Make("milestone", true, steps[milestone_].Number("reward"), "LongTermReward",
                             milestone_, "reward"));
      offers_.back().isFree = isFree;
      ++milestone_;
    }
    if (std::exchange(challenge_, false)) return WinChallenge("reward");
    if (missed_ > 0 && world_.chance.Happens(0.3)) --missed_, WinChallenge("agoReward");
  }
  void WinChallenge(const char* column) {
    const auto& levels = tables_->Rows("DailyChallengeCoefficient");
    const int level = world_.chance.Pick(levels.size());
    Offer offer =
        Make("challenge", false, levels[level].Number(column), "DailyChallengeCoefficient", level, column);
    offer.isFree = true;
    Pay(offer);
    const double needed = tables_->Constant("crownNeedCups");
    if (++cups_ < needed) return;
    cups_ -= static_cast<int>(needed);
    const auto& constants = tables_->Rows("Common");
    const auto chest = std::ranges::find_if(
        constants, [](const TableRow& row) { return row.Text("key") == "crownRewardDiamonds"; });
    Offer opened = Make("chest", false, chest->Number("value"), "Common", chest->Index(), "value");
    opened.isFree = true;
    Pay(opened);
  }

  void Spin() {
    if (Now() < spinPause_) return;
    if (++spins_ >= tables_->Constant("spinCountLimit")) {
      spins_ = 0;
      spinPause_ = Now() + static_cast<int64_t>(tables_->Constant("spinCountTimeCool"));
    }
    Count("play_N_Free_Lucky_Spin");
    double place = world_.chance.Draw(0, 1);
    for (const TableRow& row : tables_->Rows("SpinNew")) {
      place -= row.Number("rate");
      if (place > 0) continue;
      const TableRow* prop = tables_->FindId("Prop", row.Whole("propID"));
      if (prop->Whole("type") != 2) return Watch();
      const double amount =
          std::floor(world_.chance.Draw(row.Range("rewardRandom").first, row.Number("rewardUpLimit") + 1));
      return offers_.push_back(Make("wheel", false, amount, "SpinNew", row.Index(), "range"));
    }
  }

  // The longest time away that was offered stays.
  void CollectTimeAway() {
    const int64_t seconds = left_ ? std::min<int64_t>(Now() - left_, 8 * 3600) : 0;
    left_ = 0;
    const auto& rows = tables_->Rows("OfflineIncome");
    const auto row = std::find_if(rows.begin(), rows.end() - 1, [&](const TableRow& one) {
      return static_cast<double>(seconds) < one.Number("stage") * 3600;
    });
    const double income = std::floor(row->Number("fixedIncome") * static_cast<double>(seconds) *
                                     row->Number("incomeMultiple") / 100);
    const auto waiting = std::ranges::find(offers_, "time away", &Offer::kind);
    if (income < 1 || (waiting != offers_.end() && waiting->amount >= income)) return;
    if (waiting != offers_.end()) offers_.erase(waiting);
    offers_.push_back(Make("time away", false, income, "OfflineIncome", row->Index(), "fixedIncome"));
  }

  // Nobody finishes a daily task after midnight, still without a connection, and does so again the next
  // night.
  void OfferTasks() {
    CheckDate();
    if (date_ != GetDate()) return;
    for (const TableRow& task : tables_->Rows("QMTask")) {
      const std::string key = task.Text("taskKey");
      const std::string name =
          std::to_string(task.Whole("type")) + " " + key + " " + std::to_string(task.Whole("value"));
      const int done = (task.Whole("type") == 2 ? ever_ : daily_)[key];
      if (done < task.Whole("value") || !claimed_.insert(name).second) continue;
      const bool isCash = world_.chance.Happens(0.5);
      const char* column = isCash ? "rewardPapal" : "reward";
      offers_.push_back(Make("task", isCash, task.Number(column), "QMTask", task.Index(), column));
    }
  }

  void BuyThemes() {
    if (isOffline_) return;
    for (const TableRow& theme : tables_->Rows("ThemeConfig")) {
      const double price = theme.Number("themePrice");
      if (theme.Whole("themeType") != 2 || credit_ + price < 0 || !world_.chance.Happens(0.01)) continue;
      if (themes_.insert(theme.Id()).second)
        Send(Make("theme", false, price, "ThemeConfig", theme.Index(), "themePrice"));
    }
  }

  // --- What the server decides

  void CollectDay() {
    const TableRow* day = tables_->FindId("CheckIn", checkIn_["day"].get<int64_t>() + 1);
    if (checkIn_["next_time"] == 0 && day) {
      if (day->Whole("video") == 1 && day->Whole("interstitial") == 0) Watch();
      EXPECT_EQ(Ask("C2S_daily_check_in")["data"]["credit"], day->Whole("reward"))
          << "check-in " << day->Id();
    }
    if (!signIn_.is_object()) return;
    const auto& rows = tables_->Rows("QMCheckIn");
    const int64_t number = signIn_["days"].get<int64_t>() % static_cast<int64_t>(rows.size());
    const bool isDouble = std::ranges::count(signIn_["extra_days"], Json(number + 1)) > 0;
    if (isDouble) Watch();
    const Json answer = Ask("C2S_daily_sign_in", {{"extra", isDouble}});
    EXPECT_EQ(answer["err"], nullptr) << "sign-in " << number;
    const int64_t reward = rows[number].Whole(hasGifts_ ? "reward" : "rewardBlackList");
    if (!hasGifts_ || rows[number].Whole("rewardType") == 1) {
      EXPECT_EQ(answer["data"]["credit"], reward * (1 + isDouble)) << "sign-in " << number;
    }
  }

  void OfferTicket() {
    if (isOffline_) return;
    const Json state = Ask("C2S_common_raffle_extra_info")["data"];
    const bool isPaused = Now() < std::max(state["last_ad_buy_time"].get<int64_t>(), ticketTime_) +
                                      conf_["ad_wait_time"].get<int64_t>() * 60;
    if (isPaused || state["ad_lefts"] <= CountWaiting("ticket")) return;
    ticketTime_ = Now();
    offers_.push_back({.kind = "ticket",
                       .type = "C2S_common_raffle_pool_free_ticket",
                       .data = {{"ad", true}},
                       .tables = tables_->Version(),
                       .time = Now()});
  }

  World& world_;
  const std::string uid_, secret_;
  const int zone_ = world_.chance.Pick(27) - 12;  // hours east of Greenwich
  std::string code_;
  server::Session session_;
  std::optional<Tables> tables_;
  Json conf_, signIn_, checkIn_;
  int starts_ = 0;
  bool isOffline_ = false;
  double credit_ = 0, cash_ = 0, best_ = 0;
  int64_t days_ = 0, day_ = 0, date_ = 0, left_ = 0, spinPause_ = 0, ticketTime_ = 0;
  int diamondsSinceBig_ = 0, cashSinceBig_ = 0, cups_ = 0, spins_ = 0, missed_ = 0;
  size_t milestone_ = 0;
  bool canBeFree_ = false, challenge_ = false, hasGifts_ = false;
  std::vector<Offer> offers_, closed_, kept_;
  std::map<std::string, int> today_, daily_, ever_;  // daily tasks begin anew where the player is
  std::map<std::string, double> reached_;
  std::map<int64_t, double> cardsPaid_;
  std::set<std::string> claimed_;
  std::set<int64_t> themes_;
};

// A changed client names any row of any tables. It gets nothing that none of them have offered, and no amount
// more often than those can have shown it that offer so much.
void Player::Lie() {
  using Offers = std::vector<std::pair<const char*, const char*>>;  // amounts, and how often they come a day
  const struct {
    std::string cell[2], source;
    Offers offers;
  } lies[] = {
      {{"AppCommon", "staticValue"},
       "DiamondOutput",
       {{"rocketReward", "rocketDiamondMax"},
        {"comboReward", "comboDiamondMax"},
        {"diamondCoverReward", "diamondCoverLimit"}}},
      {{"DiamondOutput", "spreeReward"}, "DiamondOutput", {{"spreeReward", "diamondSpreedLimit"}}},
      {{"SpinNew", "range"}, "SpinNew", {{"rewardUpLimit", nullptr}}},
      {{"QMTask", "reward"}, "QMTask", {{"reward", nullptr}}},
      {{"DailyChallengeCoefficient", "reward"}, "DailyChallengeCoefficient", {{"reward", nullptr}}},
  };
  for (int i = 0; i < 300; ++i) Watch();
  for (const auto& [cell, source, offers] : lies) {
    std::map<double, std::map<const char*, double>, std::greater<>> limits;  // by amount, the largest first
    for (const Tables& tables : world_.given)
      for (const TableRow& row : tables.Rows(source))
        for (const auto& [column, limit] : offers) {
          double& most = limits[std::max(row.Number(column), row.Range(column).second)][column];
          if (limit) most = std::max(most, tables.Constant(limit));
        }
    const auto claim = [&](double amount) {
      int paid = 0;
      for (const Tables& tables : world_.given)
        for (const TableRow& row : tables.Rows(cell[0])) {
          const Json data = {{"change", amount}, {"conf_pos", {cell[0], row.Index(), cell[1]}}};
          while (Ask("C2S_update_credit", data, 0, tables.Version())["err"].is_null()) ++paid;
        }
      return paid;
    };
    EXPECT_EQ(claim(limits.begin()->first + 1), 0) << cell[0];
    if (!offers[0].second) continue;
    std::map<const char*, double> most;
    int paid = 0;
    for (const auto& [amount, columns] : limits) {
      for (const auto& [column, limit] : columns) most[column] = std::max(most[column], limit);
      double sum = 0;
      for (const auto& [column, limit] : most) sum += limit;
      EXPECT_LE(paid += claim(amount), server::kMostShown * sum) << cell[0] << " " << amount;
    }
  }
}

void LiveThroughChanges(unsigned seed) {
  SCOPED_TRACE("seed " + std::to_string(seed));
  World world(seed);
  Chance& chance = world.chance;
  std::deque<Player> players;
  for (int i = 0; i < 3; ++i) players.emplace_back(world).EnterCode(players.front());
  for (int hour = 0; hour < 24 * 21 && !testing::Test::HasFailure(); ++hour) {
    for (Player& player : players) {
      if (!chance.Happens(0.15)) continue;
      player.OpenGame();
      for (int round = chance.Pick(5); round > 0; --round) {
        player.PlayRound();
        if (chance.Happens(0.05)) world.manager.ChangeTables();
        if (chance.Happens(0.05)) world.manager.ChangeOperation();
        if (chance.Happens(0.1)) world.Start();
        player.Collect();
      }
      player.CloseGame();
    }
    world.Pass(3600);
  }
  Player(world).Lie();
}

TEST(ChangedTables, TakeNothingFromThePlayers) {
  server::isLogSilent = true;
  const char* first = std::getenv("VELOMIR_SEED");
  for (int seed = first ? std::atoi(first) : 0, left = 2; left > 0; ++seed, --left) LiveThroughChanges(seed);
}

}  // namespace
}  // namespace velomir
