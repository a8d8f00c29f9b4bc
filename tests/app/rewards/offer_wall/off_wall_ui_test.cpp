#include "app/rewards/offer_wall/off_wall_ui.h"

#include <gtest/gtest.h>

#include "app/session/credit_service.h"
#include "app/support/played_game.h"
#include "app/support/shown_screens.h"
#include "screens/phone.h"

namespace velomir {
namespace {

TEST(OfferWall, PaysWhatThePartnersReport) {
  PlayedServer server;
  PlayedGame game(server.Url());
  game.Start();
  ASSERT_TRUE(game.PlayUntilStarted());
  Raise(UICtrlMsg_Logic::OffWallUI_Open);
  int earned = 0;
  for (const auto& [wall, diamonds] : {std::pair{&OffWallComponent::btn_first, 20000},
                                       {&OffWallComponent::btn_second, 8000},
                                       {&OffWallComponent::btn_third, 5000}}) {
    Click(*(Shown<OffWallComponent>("OffWallUI").*wall));
    game.Play(1);
    Click(*Shown<PlayedOffersCom>("PlayedOffersUI").btn_do);
    earned += diamonds;
    EXPECT_TRUE(game.PlayUntil([&] { return CreditService::Instance()->GetCredit() == earned; }));
    game.Play(1);
  }
  EXPECT_TRUE(IsOpen("OffWallUI"));
}

}  // namespace
}  // namespace velomir
