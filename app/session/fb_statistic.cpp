#include "app/session/fb_statistic.h"

#include "app/session/channel_mgr.h"

namespace velomir {

void FBStatisticUtil::LogSpentCredits(SpentCurrencyType type, const std::string& contentId, double amount) {
  ChannelMgr::Instance()->SendFbEvent(
      FBStatisticConst::EVENT_NAME_SPENT_CREDITS, static_cast<float>(amount),
      {{FBStatisticConst::EVENT_PARAM_CONTENT_TYPE, type == SpentCurrencyType::Coin ? "Coin" : "Credit"},
       {FBStatisticConst::EVENT_PARAM_CONTENT_ID, contentId}});
}

}  // namespace velomir
