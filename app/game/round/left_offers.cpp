#include "app/game/round/left_offers.h"

#include <algorithm>

#include "app/base/events/cash.h"
#include "app/base/events/challenge.h"
#include "app/base/events/settings.h"
#include "app/cashout/cash/gp_card_ctrl.h"
#include "app/config/text.h"
#include "app/config/written.h"
#include "app/game/challenge/daily_challenge_model.h"
#include "app/game/props/diamond_output.h"
#include "app/game/round/long_term_progress.h"
#include "app/lobby/pages/qm_prefab_path_const.h"
#include "app/lobby/pages/qm_ui_tool_ctrl.h"
#include "app/session/common_data_helper.h"
#include "framework/ui/ui_mgr.h"

namespace velomir {
namespace {

constexpr RoundOffer kInOrder[] = {RoundOffer::milestone, RoundOffer::promisedCash, RoundOffer::cash,
                                   RoundOffer::challenge, RoundOffer::card,         RoundOffer::combo,
                                   RoundOffer::giftBox,   RoundOffer::age,          RoundOffer::rating};
constexpr float kMargin = 8;  // above and below the dialog, at least
constexpr float kGap = 16;    // more between the last row and the button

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
  component->cont_price->Select(offer.takesVideo ? LeftOfferCom::Price::video : LeftOfferCom::Price::free);
}

void LeftOffers::Open(UiObject& frame, LeftOffersCom& com) {
  frame_ = &frame;
  com_ = &com;
  place_ = frame.GetPosition();
  size_ = frame.GetSize();
  isWatching_ = isChanged_ = isPaid_ = false;
  Show();
}

void LeftOffers::Update(BaseUI& dialog) {
  const bool isSeen = !UIMgr::Instance()->IsCovered(dialog);
  dialog.baseUI->SetVisible(isSeen);
  // Not at once: a second tap would hit the row that follows.
  if (isSeen && std::exchange(isChanged_, false)) Show();
}

void LeftOffers::Show() {
  std::vector<LeftOffer> offers;
  for (const RoundOffer kind : kInOrder) {
    RewardOffer* drawn = RoundOffers::Instance()->Find(kind);
    if (kind == RoundOffer::cash && RoundOffers::Instance()->Has(RoundOffer::promisedCash)) continue;
    if (auto offer = drawn ? Make(kind, *drawn) : std::nullopt) offers.push_back(*std::move(offer));
  }
  isPaid_ = false;
  rows_.Show(*com_->list, offers);
  com_->SetVisible(!offers.empty());
  com_->SetTouch(isWatching_ ? Touch::Deaf : Touch::Normal);

  // Rows that find no room can be scrolled to.
  const float room = UIMgr::Instance()->GetStage().GetSize().y - 2 * kMargin - size_.y;
  const float rows = offers.empty() ? 0 : com_->list->GetPosition().y + com_->list->GetContentSize().y + kGap;
  const float height = std::min(rows, room);
  frame_->SetHeight(size_.y + height);
  frame_->SetY(place_.y - height / 2);
}

// --- What there is

std::optional<LeftOffer> LeftOffers::Make(RoundOffer kind, RewardOffer& drawn) {
  switch (kind) {
    case RoundOffer::milestone:
    case RoundOffer::promisedCash:
    case RoundOffer::cash:
      return MakeCash(kind, drawn);
    case RoundOffer::challenge:
      return MakeChallenge();
    case RoundOffer::age:
      return MakeAge();
    case RoundOffer::rating:
      return MakeRating();
    default:
      return MakeDiamonds(kind, drawn);
  }
}

std::optional<LeftOffer> LeftOffers::MakeDiamonds(RoundOffer kind, RewardOffer& drawn) {
  if (!PaidVideos::IsReady()) return {};
  const auto [type, name] = kind == RoundOffer::card    ? std::pair(DiamondRewardType::card, "Left_Card")
                            : kind == RoundOffer::combo ? std::pair(DiamondRewardType::combo, "Left_Combo")
                                                        : std::pair(DiamondRewardType::lihe, "Left_Gift_Box");
  if (drawn.amount == 0) drawn = DrawDiamondOffer(type);
  return LeftOffer{.picture = "icon/gem",
                   .name = GetText(name),
                   .amount = WithPlus(drawn.amount),
                   .takesVideo = true,
                   .collect = {this, [this, kind, drawn] { Watch(kind, drawn); }}};
}

std::optional<LeftOffer> LeftOffers::MakeCash(RoundOffer kind, RewardOffer& drawn) {
  CashRequest request{.isPromised = kind != RoundOffer::cash};
  std::string name = GetText("Left_Cash");
  if (kind == RoundOffer::milestone) {
    const LongTermRewardVO& step = *LongTermProgress::GetStep();
    request.amount = step.reward;
    request.row = step.id;
    name = step.winTimes > 1 ? GetText("Left_Wins", step.winTimes) : GetText("Left_First_Win");
  }
  if (drawn.amount == 0) drawn = GpCardCtrl::MakeOffer(request).value_or(RewardOffer());
  if (drawn.amount == 0) return {};
  if (isPaid_) drawn = GpCardCtrl::Reprice(drawn);
  return LeftOffer{.picture = "icon/cash",
                   .name = name,
                   .amount = "+" + WriteMoney(drawn.amount),
                   .takesVideo = !drawn.isFree,
                   .collect = Lead(kind, UICtrlMsg_Logic::PPCardUI_Open, drawn)};
}

LeftOffer LeftOffers::MakeChallenge() {
  const int amount = DailyChallengeModel::GetReward(DailyChallengeModel::FindWaiting()).amount;
  return {.picture = "icon/calendar",
          .name = GetText("Left_Challenge"),
          .amount = WithPlus(amount),
          .collect = Lead(RoundOffer::challenge, UICtrlMsg_Logic::Ctrl_DailyChallengeOpen)};
}

LeftOffer LeftOffers::MakeAge() {
  return {.picture = "icon/cash",
          .name = GetText("Left_Age"),
          .amount = fmt::format("{}+", CommonDataHelper::Instance()->GetInfoData().basic->gifts_age),
          .collect = Lead(RoundOffer::age, UICtrlMsg::C_OpenAgeUI),
          .button = GetText("Left_Tell_Age")};
}

LeftOffer LeftOffers::MakeRating() {
  return {.picture = "icon/rate",
          .name = GetText("Left_Rating"),
          .collect = {this, &LeftOffers::AskForRating},
          .button = GetText("Left_Rate")};
}

// --- Collecting it

void LeftOffers::Watch(RoundOffer offer, const RewardOffer& video) {
  if (isWatching_) return;
  const auto onEnd = [this, offer](bool isWatched) {
    isWatching_ = false;
    if (isWatched) Drop(offer);
    isChanged_ = true;
  };
  isWatching_ = true;
  com_->SetTouch(Touch::Deaf);
  PaidVideos::Instance()->Watch(video, {this, onEnd});
}

template<class Event>
Callback<> LeftOffers::Lead(RoundOffer offer, Event event, Payload args) {
  return {this, [=, this] {
            if (isChanged_) return;  // a second tap
            Drop(offer);
            Raise(event, args);
          }};
}

void LeftOffers::AskForRating() {
  if (isChanged_) return;  // a second tap
  Drop(RoundOffer::rating);
  QmUIToolCtrl::Instance()->OpenPage(QmPrefabPathConst::QmPrefabRateUsRateUsPrefab);
}

void LeftOffers::Drop(RoundOffer offer) {
  isChanged_ = isPaid_ = true;
  RoundOffers::Instance()->Take(offer);
}

}  // namespace velomir
