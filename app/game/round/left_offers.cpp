#include "app/game/round/left_offers.h"

#include <algorithm>
#include <cmath>

#include "app/ads/videos/paid_videos.h"
#include "app/base/events/cash.h"
#include "app/base/events/challenge.h"
#include "app/base/events/settings.h"
#include "app/cashout/cards/pp_card_ctrl.h"
#include "app/cashout/cash/gp_card_ctrl.h"
#include "app/config/text.h"
#include "app/config/written.h"
#include "app/game/challenge/daily_challenge_model.h"
#include "app/game/props/diamond_output.h"
#include "app/game/round/long_term_progress.h"
#include "app/game/table/round_offers.h"
#include "app/lobby/pages/qm_prefab_path_const.h"
#include "app/lobby/pages/qm_ui_tool_ctrl.h"
#include "app/session/common_data_helper.h"
#include "engine/time/time.h"
#include "framework/ui/ui_mgr.h"

namespace velomir {
namespace {

// The question about the age stands where its answer brings cash.
constexpr RoundOffer kInOrder[] = {RoundOffer::milestone, RoundOffer::promisedCash, RoundOffer::cash,
                                   RoundOffer::age,       RoundOffer::challenge,    RoundOffer::card,
                                   RoundOffer::combo,     RoundOffer::giftBox,      RoundOffer::rating};
constexpr float kMargin = 8;  // above and below the dialog, at least
constexpr float kFadeTime = 0.2f;
constexpr float kRow = 88;   // its height
constexpr float kStep = 96;  // from one row to the next

// It waits, and can be had now.
bool IsLeft(RewardOffer& offer) {
  const RoundOffer kind = offer.source;
  if (IsCash(kind)) return GpCardCtrl::Draw(offer);
  if (kind == RoundOffer::challenge) return !DailyChallengeModel::FindWaiting().empty();
  if (kind == RoundOffer::age) return CommonDataHelper::Instance()->IsAgeWanted();
  return kind != RoundOffer::rating || !PreferencesMgr::Instance()->hasRateUs;
}

// Other things can still be had afterwards.
bool GoesWithRound(const RewardOffer* offer) {
  constexpr RoundOffer kLasting[] = {RoundOffer::milestone, RoundOffer::challenge, RoundOffer::age,
                                     RoundOffer::rating};
  return std::ranges::find(kLasting, offer->source) == std::end(kLasting);
}

std::vector<RewardOffer*> FindLeft() {
  std::vector<RewardOffer*> left;
  for (const RoundOffer kind : kInOrder) {
    for (RewardOffer& offer : Promises::All()) {
      if (offer.source == kind && IsLeft(offer)) left.push_back(&offer);
    }
  }
  return left;
}

// Also the question whose answer brings it.
bool BringsCash(const RewardOffer* offer) {
  return IsCash(offer->source) || offer->source == RoundOffer::age;
}

bool BringsDiamonds(const RewardOffer* offer) {
  return IsDiamonds(offer->source);
}

std::string WithPlus(double amount) {
  return "+" + WriteNumber(amount);
}

}  // namespace

void LeftOfferItem::AddListeners() {
  const auto collect = [this] { data.Get<LeftOffer>()->collect(); };
  component->btn_collect->onClick.Add({this, collect});
  component->btn_video->onClick.Add({this, collect});
}

void LeftOfferItem::Refresh() {
  const LeftOffer& offer = *data.Get<LeftOffer>();
  component->SetPicture(offer.picture);
  component->SetText(offer.name);
  component->amount->SetText(offer.amount);
  component->btn_collect->SetText(offer.button);
  component->cont_later->Select(offer.isAlsoLater ? LeftOfferCom::Later::yes : LeftOfferCom::Later::no);
  component->cont_price->Select(offer.takesVideo ? LeftOfferCom::Price::video : LeftOfferCom::Price::free);
}

void LeftOffers::Open(UiObject& frame, LeftOffersCom& com) {
  frame_ = &frame;
  com_ = &com;
  size_ = frame.GetSize();
  isWatching_ = false;
  Show(kMargin);
  frame.SetY(frame.GetPosition().y - (frame.GetSize().y - size_.y) / 2);
}

bool LeftOffers::HasAny() {
  return std::ranges::any_of(FindLeft(), &GoesWithRound);
}

void LeftOffers::Update(BaseUI& dialog) {
  const bool isSeen = !UIMgr::Instance()->IsCovered(dialog);
  // It fades while the other one grows over it, and comes back once that has gone.
  if (isSeen || dialog.baseUI->IsVisible()) {
    const float step = Time::Get().realDelta / kFadeTime;
    dialog.baseUI->SetAlpha(std::clamp(dialog.baseUI->GetAlpha() + (isSeen ? step : -step), 0.f, 1.f));
    dialog.baseUI->SetVisible(dialog.baseUI->GetAlpha() > 0);
  }
  // Not while its video runs: a second tap would hit the row that follows.
  if (!isSeen || isWatching_ || UIMgr::Instance()->IsWaiting()) return;
  if (shown_ != Promises::All()) Show(frame_->GetPosition().y);
}

void LeftOffers::Show(float above) {
  std::vector<LeftOffer> offers;
  const auto left = FindLeft();
  const bool isUrgent = std::ranges::any_of(left, &GoesWithRound);
  ShowOutlook(left);
  for (RewardOffer* offer : left) {
    offers.push_back(Make(*offer));
    offers.back().isAlsoLater = isUrgent && !GoesWithRound(offer);
  }
  com_->cont_until->Select(isUrgent ? LeftOffersCom::Until::round : LeftOffersCom::Until::ever);
  shown_ = Promises::All();
  rows_.Show(*com_->list, offers);
  com_->SetVisible(!offers.empty());
  com_->SetTouch(Touch::Normal);

  const float height = offers.empty() ? 0 : GetHeight(above);
  frame_->SetHeight(size_.y + height);
}

void LeftOffers::ShowOutlook(const std::vector<RewardOffer*>& left) {
  const bool hasCash = std::ranges::any_of(left, &BringsCash);
  const bool pays = hasCash || std::ranges::any_of(left, &BringsDiamonds);
  const std::string outlook = pays ? GetOutlook(hasCash) : "";
  using Outlook = LeftOffersCom::Outlook;
  com_->cont_outlook->Select(outlook.empty() ? Outlook::none : Outlook::shown);
  com_->text_outlook->SetText(outlook);
}

// When they don't all find room, half a row says that there is more to scroll to.
float LeftOffers::GetHeight(float above) const {
  const float top = com_->list->GetPosition().y;
  const float room = UIMgr::Instance()->GetStage().GetSize().y - above - kMargin - size_.y - top;
  const float rows = com_->list->GetContentSize().y;
  return top + (rows <= room ? rows : std::floor((room - kRow / 2) / kStep) * kStep + kRow / 2);
}

// --- What there is

LeftOffer LeftOffers::Make(RewardOffer& offer) {
  switch (offer.source) {
    case RoundOffer::milestone:
    case RoundOffer::promisedCash:
    case RoundOffer::cash:
      return MakeCash(offer);
    case RoundOffer::card:
      return MakeDiamonds(offer, "Left_Card");
    case RoundOffer::combo:
      return MakeDiamonds(offer, "Left_Combo");
    case RoundOffer::giftBox:
      return MakeDiamonds(offer, "Left_Gift_Box");
    case RoundOffer::challenge:
      return MakeChallenge();
    case RoundOffer::age:
      return MakeAge();
    default:
      return MakeRating();
  }
}

LeftOffer LeftOffers::MakeDiamonds(RewardOffer& waiting, const char* name) {
  const RewardOffer offer = DrawDiamondOffer(waiting);
  return {.picture = "icon/gem",
          .name = GetText(name),
          .amount = WithPlus(offer.amount),
          .takesVideo = true,
          .collect = {this, [this, offer] { Watch(offer); }}};
}

LeftOffer LeftOffers::MakeCash(const RewardOffer& offer) {
  return {.picture = "icon/cash",
          .name = offer.row ? LongTermProgress::GetName(offer.row) : GetText("Left_Cash"),
          .amount = "+" + WriteMoney(offer.amount),
          .takesVideo = !offer.isFree,
          .collect = {this, [offer] { Raise(UICtrlMsg_Logic::PPCardUI_Open, offer); }}};
}

LeftOffer LeftOffers::MakeChallenge() {
  const int amount = DailyChallengeModel::GetReward(DailyChallengeModel::FindWaiting()).amount;
  return {.picture = "icon/calendar",
          .name = GetText("Left_Challenge"),
          .amount = WithPlus(amount),
          .collect = Lead(UICtrlMsg_Logic::Ctrl_DailyChallengeOpen)};
}

LeftOffer LeftOffers::MakeAge() {
  return {.picture = "icon/cash",
          .name = GetText("Left_Age"),
          .amount = fmt::format("{}+", CommonDataHelper::Instance()->GetInfoData().basic->gifts_age),
          .collect = Lead(UICtrlMsg::C_OpenAgeUI),
          .button = GetText("Left_Tell_Age")};
}

LeftOffer LeftOffers::MakeRating() {
  return {.picture = "icon/rate",
          .name = GetText("Left_Rating"),
          .collect = {this, &LeftOffers::AskForRating},
          .button = GetText("Left_Rate")};
}

// --- Collecting it

void LeftOffers::Watch(const RewardOffer& offer) {
  if (std::exchange(isWatching_, true)) return;
  com_->SetTouch(Touch::Deaf);
  const auto onEnd = [this] {
    isWatching_ = false;
    shown_.reset();
  };
  PaidVideos::Instance()->Watch(offer, {this, onEnd});
}

template<class Event>
Callback<> LeftOffers::Lead(Event event) {
  return {this, [=, this] {
            if (shown_ != Promises::All()) return;  // a second tap
            shown_.reset();
            Raise(event);
          }};
}

void LeftOffers::AskForRating() {
  if (shown_ != Promises::All()) return;  // a second tap
  RoundOffers::Take(RoundOffer::rating);
  QmUIToolCtrl::Instance()->OpenPage(QmPrefabPathConst::QmPrefabRateUsRateUsPrefab);
}

}  // namespace velomir
