#pragma once

#include <functional>
#include <vector>

#include "framework/core/dispatcher.h"
#include "framework/core/preferences_dispatcher.h"
#include "framework/core/ws_net_dispatcher.h"

namespace velomir {

// Lets a class listen: one line for each thing that it listens to, and all end together.
//   void AddListener() override {
//     Listen(CtrlMsg::Game_Start, &SpinCtrl::OnGameStart);
//     ListenMessage(&SpinCtrl::OnSpinResult);          // void OnSpinResult(const S2C_spin& message)
//     ListenPreference("spinCount", &SpinCtrl::OnCount);  // void OnCount(const ChangeValue<int>& change)
//   }
template<class Base>
class Listening : public Base {
 public:
  ~Listening() override { StopListening(); }

 protected:
  // The method may take nothing, the Payload, or the type that it expects.
  template<class Event, class Owner, class... Params>
  void Listen(Event event, void (Owner::*method)(Params...), bool isFirst = false) {
    using Hub = DispatcherOf<Event>;
    const auto number = static_cast<std::uint32_t>(event);
    const typename Hub::OnEvent listener(static_cast<Owner*>(this), method);
    if (Hub* hub = Hub::Instance()) {
      isFirst ? hub->AddPriorityListener(number, listener) : hub->AddListener(number, listener);
    }
    Remember<Hub>([=](Hub& hub) {
      isFirst ? hub.RemovePriorityListener(number, listener) : hub.RemoveListener(number, listener);
    });
  }
  // Before all ordinary listeners.
  template<class Event, class Owner, class... Params>
  void ListenFirst(Event event, void (Owner::*method)(Params...)) {
    Listen(event, method, true);
  }

  // A message of the server; which one is told by the method's argument.
  template<class Owner, class Message>
  void ListenMessage(void (Owner::*method)(const Message&), bool isFirst = false) {
    auto* self = static_cast<Owner*>(this);
    const WSNetDispatcher::OnProtoMsgEvent listener(self, [self, method](const BaseS2CJsonProto& message) {
      if (const auto* typed = dynamic_cast<const Message*>(&message)) (self->*method)(*typed);
    });
    auto* hub = WSNetDispatcher::Instance();
    if (!hub) return;
    isFirst ? hub->AddPriorityListener(Message::wireName, listener)
            : hub->AddListener(Message::wireName, listener);
    Remember<WSNetDispatcher>([=](WSNetDispatcher& hub) {
      isFirst ? hub.RemovePriorityListener(Message::wireName, listener)
              : hub.RemoveListener(Message::wireName, listener);
    });
  }

  // A value of the player's record.
  template<class Owner, class Value>
  void ListenPreference(const std::string& name, void (Owner::*method)(const ChangeValue<Value>&)) {
    using Hub = PreferencesDispatcher<Value>;
    const typename Hub::OnEvent listener(static_cast<Owner*>(this), method);
    Hub::Instance()->AddListener(name, listener);
    Remember<Hub>([=](Hub& hub) { hub.RemoveListener(name, listener); });
  }

  void StopListening() {
    for (const auto& stop : std::exchange(listening_, {})) stop();
  }

 private:
  template<class Hub, class Stop>
  void Remember(Stop stop) {
    listening_.push_back([hub = Ref<Hub>(Hub::Instance()), stop] {
      if (Hub* alive = hub.Get()) stop(*alive);
    });
  }

  std::vector<std::function<void()>> listening_;
};

// The base of models, controllers and screens.
class Module : public Listening<Tracked> {};

}  // namespace velomir
