#include "simulation.h"

#include <algorithm>
#include <cmath>
#include <random>

#include "app/config/activity_tables.h"
#include "app/config/cashout_tables.h"
#include "app/config/constant_tables.h"
#include "app/config/item_tables.h"
#include "app/config/round_tables.h"
#include "server/invitation.h"
#include "server/tables.h"

namespace velomir {
namespace {

constexpr int kSecondsARound = 240;
constexpr double kChanceToWin = 0.5;
constexpr int kCombosARound = 7;
constexpr int kCardsPlayedInLostRound = 15;
constexpr double kChanceToTurnCover = 0.75;
constexpr double kChanceOfComboReward = 0.6;
constexpr double kChanceToCatchGiftBox = 0.4;
constexpr double kChanceToWatchForCash = 0.8;
constexpr double kChanceToWatchForDiamonds = 0.2;
constexpr double kChanceToRaisePrize = 0.3;

constexpr int kPlayers = 40;

struct Economy {
  Economy(const Document& document, const Json& operation)
      : videosOfActiveDay(server::Tables(document.json).Constant("videosOfActiveDay")),
        invitedCredit(operation.at("conf").at("invite").at("invited_credit")),
        commission(operation.at("server").at("commission_percent").get<double>() / 100),
        milestones(document.Rows<LongTermRewardVO>()),
        cardRewards(document.Rows<EverydayDiamondNewVO>()),
        diamondRewards(document.Rows<DiamondOutputVO>()),
        cashRewards(document.Rows<GpCardVO>()),
        checkIns(document.Rows<CheckInVO>()),
        signIns(document.Rows<QMCheckInVO>()),
        challenges(document.Rows<DailyChallengeCoefficientVO>()),
        timesAway(document.Rows<OfflineIncomeVO>()),
        slices(document.Rows<SpinNewVO>()),
        spinExtras(document.Rows<SpinNewExtraVO>()),
        tasks(document.Rows<QMTaskVO>()),
        cards(document.Rows<PpCardVO>()) {
    for (const PpCardVO& card : cards) worthOfCards += card.reward;
    CommonVO::InitVOStatic(document.Rows<CommonVO>());
    QMGpCardConstVO::InitVOStatic(document.Rows<QMGpCardConstVO>());
    AppCommonVO::InitVOStatic(document.Rows<AppCommonVO>());
  }

  const CommonVOStatic& common = CommonVOStatic::Get();
  const QMGpCardConstVOStatic& cash = QMGpCardConstVOStatic::Get();
  double videosOfActiveDay;
  int invitedCredit;
  double commission;
  std::vector<LongTermRewardVO> milestones;
  std::vector<EverydayDiamondNewVO> cardRewards;
  std::vector<DiamondOutputVO> diamondRewards;
  std::vector<GpCardVO> cashRewards;
  std::vector<CheckInVO> checkIns;
  std::vector<QMCheckInVO> signIns;
  std::vector<DailyChallengeCoefficientVO> challenges;
  std::vector<OfflineIncomeVO> timesAway;
  std::vector<SpinNewVO> slices;
  std::vector<SpinNewExtraVO> spinExtras;
  std::vector<QMTaskVO> tasks;
  std::vector<PpCardVO> cards;
  double worthOfCards = 0;
};

// Diamonds for a video: the column that says how many, and their daily limit.
struct DiamondOffer {
  std::vector<int> DiamondOutputVO::*amount;
  int CommonVOStatic::*limit;
};
const DiamondOffer kComboDiamonds{&DiamondOutputVO::comboReward, &CommonVOStatic::comboDiamondMax};
const DiamondOffer kCoverDiamonds{&DiamondOutputVO::diamondCoverReward, &CommonVOStatic::diamondCoverLimit};
const DiamondOffer kBoxDiamonds{&DiamondOutputVO::rocketReward, &CommonVOStatic::rocketDiamondMax};

class Player {
 public:
  Player(const Economy& economy, const Habit& habit, int seed)
      : economy_(economy), habit_(habit), random_(seed) {
    Get("friend's code", {.diamonds = static_cast<double>(economy.invitedCredit)});
  }

  void PlayDay() {
    videosLeft_ = habit_.videos;
    diamondsForCards_ = cashToday_ = bigCash_ = bigDiamonds_ = 0;
    today_.clear();
    watched_.clear();
    CollectDailyRewards();
    for (int i = 0; i < habit_.spins; ++i) Spin();
    for (int i = 0; i < habit_.rounds; ++i) PlayRound();
    ClaimTasks();
    EndDay();
  }

  Income income;

 private:
  double Draw(double low, double high) { return low + (high - low) * random_() / 4294967296.; }
  bool Happens(double chance) { return Draw(0, 1) < chance; }
  void Count(std::string_view task, int count = 1) {
    today_[task] += count;
    ever_[task] += count;
  }
  // More than all cards take leads nowhere.
  bool IsCashOffered() const { return habit_.hasCash && income.dollars < economy_.worthOfCards; }
  bool WatchVideo() {
    if (videosLeft_ == 0) return false;
    --videosLeft_;
    ++income.videos;
    Count("Watch_N_videos");
    return true;
  }
  void Get(const char* source, const Reward& reward) {
    income.diamonds += reward.diamonds;
    income.dollars += reward.dollars;
    Reward& sum = income.sources[source];
    sum.diamonds += reward.diamonds;
    sum.dollars += reward.dollars;
  }
  void GetForVideo(const char* source, double diamonds) {
    Get(source, {.diamonds = diamonds});
    income.forInviter += diamonds * economy_.commission;
  }
  void EndDay() {
    const int videos = today_["Watch_N_videos"];
    if (videos >= economy_.videosOfActiveDay) ++income.activeDays;
    if (videos > 0 && ++daysWithVideos_ == server::kDaysOfFriend)
      income.forInviter += AppCommonVOStatic::Get().InviteReward;
    ++day_;
  }

  void CollectDailyRewards() {
    CheckIn();
    const QMCheckInVO& signIn = economy_.signIns[day_ % economy_.signIns.size()];
    const double gift = habit_.hasCash ? signIn.reward : signIn.rewardBlackList;
    const bool isCash = habit_.hasCash && signIn.rewardType == 2;
    const Reward reward = isCash ? Reward{.dollars = gift} : Reward{.diamonds = gift};
    Get("sign-in", reward);
    if (signIn.video == 1 && WatchVideo()) Get("sign-in", reward);
    constexpr int kLongestTimeAway = 8 * 3600;
    const OfflineIncomeVO& away = economy_.timesAway.back();
    if (WatchVideo())
      GetForVideo("time away", std::floor(kLongestTimeAway * away.fixedIncome * away.incomeMultiple / 100));
  }

  // Some of its days take a video, and the others wait for them.
  void CheckIn() {
    if (checkIns_ == std::ssize(economy_.checkIns)) return;
    const CheckInVO& today = economy_.checkIns[checkIns_];
    if (today.video == 1 && today.interstitial == 0 && !WatchVideo()) return;
    ++checkIns_;
    Get("check-in", {.diamonds = static_cast<double>(today.reward)});
  }

  void PlayRound() {
    const bool isWon = Happens(kChanceToWin);
    PlayCards(isWon ? 52 : kCardsPlayedInLostRound);
    Count("All_Time_N_COMBO", kCombosARound);
    if (Happens(kChanceOfComboReward)) Offer(economy_.common.comboPaypalRate, kComboDiamonds);
    for (int i = 0; i < economy_.common.paypalCoverCount; ++i) {
      if (Happens(kChanceToTurnCover)) OfferCash();
    }
    for (int i = 0; i < economy_.common.diamondCoverCount; ++i) {
      if (Happens(kChanceToTurnCover)) Offer(0, kCoverDiamonds);
    }
    for (int i = 0; i < kSecondsARound / economy_.common.rocketCoolTime; ++i) {
      if (IsUsedUp(kBoxDiamonds) || !Happens(kChanceToCatchGiftBox)) continue;
      Count("Get_N_Gift_Box_Reward");
      Offer(1 - economy_.common.rocketDiamondRate, kBoxDiamonds);
    }
    if (isWon) Win();
  }

  void PlayCards(int count) {
    const std::size_t row = std::min<std::size_t>(day_, economy_.cardRewards.size() - 1);
    const int before = diamondsForCards_;
    for (int i = 0; i < count && diamondsForCards_ < economy_.cardRewards[row].everydayLimit; ++i)
      diamondsForCards_ += economy_.cardRewards[row].pushCoverReward;
    Get("cards played", {.diamonds = static_cast<double>(diamondsForCards_ - before)});
  }

  void Win() {
    Count("Win_N_Times_in_Common_Mode");
    Count("Score_Reach_2200_Points_N_Times");
    const int level = static_cast<int>(day_ % economy_.challenges.size());
    if (today_["Win_N_Times_in_Common_Mode"] == level + 1) WinChallenge(level);
    const bool isMilestone = IsCashOffered() && milestone_ < std::ssize(economy_.milestones) &&
                             ever_["Win_N_Times_in_Common_Mode"] >= economy_.milestones[milestone_].winTimes;
    if (isMilestone && WatchVideo()) {
      Get("milestones", {.dollars = economy_.milestones[milestone_++].reward});
    } else if (Happens(CashRow().probability / 100)) {
      OfferCash();
    }
  }

  void WinChallenge(int level) {
    double diamonds = economy_.challenges[level].reward;
    if (++cups_ % economy_.common.crownNeedCups == 0) diamonds += economy_.common.crownRewardDiamonds;
    Get("challenges", {.diamonds = diamonds});
  }

  const GpCardVO& CashRow() const {
    const auto& rows = economy_.cashRewards;
    return *std::find_if(rows.begin(), rows.end() - 1,
                         [&](const auto& row) { return row.level >= income.dollars; });
  }

  bool IsUsedUp(const DiamondOffer& offer) { return watched_[&offer] >= economy_.common.*offer.limit; }

  void Offer(double cashChance, const DiamondOffer& offer) {
    if (Happens(cashChance)) return OfferCash();
    if (IsUsedUp(offer) || !Happens(kChanceToWatchForDiamonds) || !WatchVideo()) return;
    ++watched_[&offer];
    const DiamondOutputVO& row = economy_.diamondRewards.front();
    const bool isBig = ++diamondCards_ > economy_.common.diamondSpreedNeedRewardTimes &&
                       bigDiamonds_ < economy_.common.diamondSpreedLimit;
    if (isBig) ++bigDiamonds_, diamondCards_ = 0;
    const std::vector<int>& range = isBig ? row.spreeReward : row.*offer.amount;
    GetForVideo("offers in rounds", std::floor(Draw(range[0], range[1])));
  }

  void OfferCash() {
    if (!IsCashOffered() || cashToday_ >= economy_.cash.dayLimitRewardCount) return;
    // One that was paid for by a video may bring a free one.
    const bool isFree = cashRewards_ < 3 || (hasPaid_ && Happens(economy_.common.freePaypalRewardRate));
    if (!isFree && (!Happens(kChanceToWatchForCash) || !WatchVideo())) return;
    hasPaid_ = !isFree;
    ++cashRewards_;
    ++cashToday_;
    const bool isBig = ++cashCards_ > economy_.common.paypalSpreedNeedRewardTimes &&
                       bigCash_ < economy_.common.paypalSpreedLimit;
    if (isBig) ++bigCash_, cashCards_ = 0;
    Get("cash cards", {.dollars = isBig ? CashRow().spreeReward : CashRow().rewardAverage});
  }

  void Spin() {
    if (!WatchVideo()) return;
    Count("play_N_Free_Lucky_Spin");
    double place = Draw(0, 1);
    for (const SpinNewVO& slice : economy_.slices) {
      place -= slice.rate;
      if (place > 0) continue;
      if (slice.propID == 2) WinDiamonds(slice);
      return;
    }
  }

  // Further videos raise the prize, as the first ones do: by the most.
  void WinDiamonds(const SpinNewVO& slice) {
    double diamonds = std::floor(Draw(slice.rewardRandom[0], slice.rewardRandom[1]));
    while (diamonds < slice.rewardUpLimit && Happens(kChanceToRaisePrize) && WatchVideo()) {
      diamonds = std::min<double>(slice.rewardUpLimit, diamonds + economy_.spinExtras.back().extraReward);
    }
    GetForVideo("wheel", diamonds);
  }

  void ClaimTasks() {
    std::erase_if(claimed_, [&](const QMTaskVO* task) { return task->type == 1; });
    for (const QMTaskVO& task : economy_.tasks) {
      if ((task.type == 1 ? today_ : ever_)[task.taskKey] < task.value) continue;
      if (std::count(claimed_.begin(), claimed_.end(), &task)) continue;
      if (!WatchVideo()) return;
      Get("tasks", IsCashOffered() ? Reward{.dollars = task.rewardPapal}
                                   : Reward{.diamonds = static_cast<double>(task.reward)});
      claimed_.push_back(&task);
    }
  }

  const Economy& economy_;
  const Habit& habit_;
  std::mt19937 random_;
  int day_ = 0;
  int videosLeft_ = 0;
  int diamondsForCards_ = 0;
  int daysWithVideos_ = 0;
  int checkIns_ = 0;
  int milestone_ = 0;
  int cups_ = 0;
  int cashRewards_ = 0, cashToday_ = 0;
  bool hasPaid_ = false;
  int cashCards_ = 0, bigCash_ = 0;
  int diamondCards_ = 0, bigDiamonds_ = 0;
  std::map<std::string_view, int> today_, ever_;
  std::map<const DiamondOffer*, int> watched_;  // today
  std::vector<const QMTaskVO*> claimed_;
};

}  // namespace

Forecast Simulate(const Document& document, const Json& operation, const Habit& habit, int days) {
  const Economy economy(document, operation);
  Forecast forecast;
  std::vector<std::vector<int>> daysToCards(economy.cards.size());
  const auto add = [](Income& total, const Income& income) {
    total.diamonds += income.diamonds / kPlayers;
    total.dollars += income.dollars / kPlayers;
    total.videos += income.videos / kPlayers;
    total.activeDays += income.activeDays / kPlayers;
    total.forInviter += income.forInviter / kPlayers;
    for (const auto& [source, reward] : income.sources) {
      total.sources[source].diamonds += reward.diamonds / kPlayers;
      total.sources[source].dollars += reward.dollars / kPlayers;
    }
  };
  for (int i = 0; i < kPlayers; ++i) {
    Player player(economy, habit, i);
    std::size_t card = 0;
    double needed = economy.cards[0].reward;
    for (int day = 1; day <= days && (day <= kMonth || card < economy.cards.size()); ++day) {
      player.PlayDay();
      if (day == 1) add(forecast.day, player.income);
      if (day == 7) add(forecast.week, player.income);
      if (day == kMonth) add(forecast.month, player.income);
      for (; card < economy.cards.size() && player.income.dollars >= needed; ++card) {
        daysToCards[card].push_back(day);
        if (card + 1 < economy.cards.size()) needed += economy.cards[card + 1].reward;
      }
    }
    for (; card < economy.cards.size(); ++card) daysToCards[card].push_back(days);
  }
  for (std::vector<int>& needed : daysToCards) {
    std::ranges::nth_element(needed, needed.begin() + kPlayers / 2);
    forecast.daysToCards.push_back(needed[kPlayers / 2]);
  }
  return forecast;
}

std::vector<Income> Follow(const Document& document, const Json& operation, const Habit& habit, int days) {
  const Economy economy(document, operation);
  Player player(economy, habit, 0);
  std::vector<Income> incomes;
  for (int day = 0; day < days; ++day) {
    if (day % habit.interval == 0) player.PlayDay();
    incomes.push_back(player.income);
  }
  return incomes;
}

}  // namespace velomir
