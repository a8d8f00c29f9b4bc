#pragma once

#include "engine/base/callback.h"
#include "engine/scene/component.h"
#include "engine/time/tween.h"

namespace velomir {

// A gift on a balloon that crosses the table and comes back. A tap opens it. It waits while something lies
// over the table.
class GiftBox : public Component {
 public:
  explicit GiftBox(Callback<> onOpened) : onOpened_(std::move(onOpened)) {}
  GiftBox(const GiftBox&) = delete;

  // From beyond the left edge, whether it was on its way already or not.
  void FlyAcross();
  bool IsFlying() const { return static_cast<bool>(flight_); }

  void OnCreated() override;
  void OnUpdate() override;
  bool OnPointer(PointerEvent& event) override;

 private:
  void TurnRound();

  Callback<> onOpened_;
  Ref<Tween> flight_;
};

}  // namespace velomir
