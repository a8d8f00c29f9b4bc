#pragma once

#include <deque>

#include "app/protocol/activity.h"
#include "framework/core/base_model.h"
#include "framework/ui/base_ui.h"
#include "screens/CS607_broadcast.h"

namespace velomir {

// News that wait to be shown: the most important first, and of equal ones the oldest.
class BroadcastModel : public BaseModel {
 public:
  static constexpr float scrollSpeed = 200;  // units a second
  static constexpr float messageGap = 250;

  void AddBroadcast(const S2C_broadcast_data& news);
  bool HasNext() const { return !broadcasts_.empty(); }
  // For this player alone.
  bool IsNextPersonal() const { return HasNext() && broadcasts_.front().pri > 0; }
  std::string TakeNextText();
  void PutBack(const std::string& text, bool isPersonal);  // it wasn't read to its end
  static std::string FormatBroadcastText(const std::string& text);

 private:
  std::deque<S2C_broadcast_data> broadcasts_;
};

// The strip. News run through it one after the other, then it goes by itself.
class BroadcastUI : public Screen<BroadcastCom> {
 private:
  void SetUIInfo(UIInfo& info) override;
  void OnOpen(const Payload&) override;
  void Update() override;
  void StartNext();
  bool IsFree(const Ref<UiText>& line) const;
  void MakeWay();
  void Leave();

  struct Running {
    Ref<UiText> line;
    bool isPersonal;
  };
  std::deque<Running> running_;  // in their order
  bool isLeaving_ = false;
};

// The server writes the news. None come while cards are played or the game is in the background.
class BroadcastUICtrl : public ScreenCtrl<BroadcastUI> {
 public:
  void OpenUI(const Payload& args) override;

 private:
  void AddListener() override;
  void AddServerListener() override { ListenMessage(&BroadcastUICtrl::OnBroadcast); }
  void OnBroadcast(const S2C_broadcast& message);
  void OnNews(const S2C_broadcast_data& news);
};

}  // namespace velomir
