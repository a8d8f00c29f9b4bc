#pragma once

#include <algorithm>
#include <map>
#include <tuple>

#include "app/base/events/balances.h"
#include "app/base/events/round.h"
#include "app/base/events/tasks.h"
#include "framework/core/dispatcher.h"

namespace velomir {

// What waits behind a button, as its `redPoint` shows it. Red promises that it costs nothing, not even a
// video.
enum class Gain { none, video, free };

// What a feature says about itself to everybody who leads to it. Both are asked every second.
struct Door {
  bool (*isOpen)() = [] { return true; };          // to this player, now
  Gain (*findGain)() = [] { return Gain::none; };  // what can be claimed inside
};

// A button of a screen, and the event of the feature that it opens.
template<class Button, class Event>
struct Way {
  Button button;
  Event event;
};
template<class Button, class Event>
Way(Button, Event) -> Way<Button, Event>;

// The ways through the game. Buttons stand only where they lead somewhere: a build may do without a feature,
// and not every player may have it. A feature that has more to say than that it is there does so once, in its
// controller:
//   Doors::Add(UICtrlMsg::C_OpenRaffleUI, {&IsForPlayer, &FindGain});
// A screen binds its buttons to what they open:
//   Doors::Lead(*Com().btn_raffle, UICtrlMsg::C_OpenRaffleUI);
// or has a table of them, by which others can show what waits behind it:
//   constexpr std::tuple kHomeWays{Way{&MainComponent::btn_raffle, UICtrlMsg::C_OpenRaffleUI}, …};
class Doors {
 public:
  template<class Hub>
  static void Add(EventOf<Hub> event, Door door) {
    Known<Hub>()[event.number] = door;
  }

  template<class Hub>
  static bool IsOpen(EventOf<Hub> event) {
    return HasListener(event) && Known<Hub>()[event.number].isOpen();
  }

  template<class Hub>
  static Gain FindGain(EventOf<Hub> event) {
    return IsOpen(event) ? Known<Hub>()[event.number].findGain() : Gain::none;
  }
  template<class... Ways>
  static Gain FindGain(const std::tuple<Ways...>& ways) {
    return std::apply([](const auto&... way) { return std::max({FindGain(way.event)...}); }, ways);
  }

  // From now on the button is there while the feature is, and shows what waits.
  template<class Button, class Event>
  static void Lead(Button& button, Event event) {
    button.onClick.Add({&button, [event] { Raise(event); }});
    const Callback<const Payload&> show(&button, [&button, event] { Show(button, event); });
    CtrlDispatcher::Instance()->AddListener(CtrlMsg::Info_Updated.number, show);
    for (const UICtrlEvent change : {UICtrlMsg_Logic::UIEvent_RefreshRedPoint, UICtrlMsg::TaskRed_Update}) {
      UICtrlDispatcher::Instance()->AddListener(change.number, show);
    }
    Show(button, event);
  }
  template<class Screen, class... Ways>
  static void Lead(Screen& screen, const std::tuple<Ways...>& ways) {
    std::apply([&](const auto&... way) { (Lead(*(screen.*way.button), way.event), ...); }, ways);
  }

 private:
  template<class Hub>
  struct Table {
    std::map<std::uint32_t, Door> doors;
  };
  template<class Hub>
  static std::map<std::uint32_t, Door>& Known() {
    return Globals::Get<Table<Hub>>().doors;
  }

  template<class Button, class Event>
  static void Show(Button& button, Event event) {
    button.SetVisible(IsOpen(event));
    if constexpr (requires { button.redPoint; }) button.redPoint->Select(static_cast<int>(FindGain(event)));
  }
};

// For tables in which events of different hubs meet: To<UICtrlMsg::C_OpenInviteUI>.
struct Entrance {
  bool (*isOpen)();
  void (*open)();
};
template<auto event>
constexpr Entrance To{[] { return Doors::IsOpen(event); }, [] { Raise(event); }};

}  // namespace velomir
