#include "app/lobby/statistics/statistics_ui.h"

#include <cmath>

#include "app/session/preferences_mgr.h"
#include "framework/core/unit_convert_util.h"

namespace velomir {

void StatisticsUI::OnBind() {
  Dialog::OnBind();
  Com().cont_toggle->onChange.Add({this, &StatisticsUI::Refresh});
}

void StatisticsUI::Refresh() {
  StatisticsCom& com = Com();
  const PreferencesMgr& prefs = *PreferencesMgr::Instance();
  const bool isThree = com.cont_toggle->GetPage() == StatisticsCom::Toggle::three;
  const RoundStatistics& record = isThree ? prefs.exStatistic : prefs.statistic;
  com.won->value->SetText(record.wonCount);
  com.failed->value->SetText(record.failedCount);
  com.played->value->SetText(record.playedCount);
  com.winRate->value->SetText(fmt::format("{}%", std::nearbyint(record.winRate * 100)));
  com.fastestTime->value->SetText(record.fastestTime);
  com.fewestMoves->value->SetText(record.fewestMoves);
  com.topScores->value->SetText(UnitConvertUtil::GroupDigits(std::llround(prefs.max_score)));
}

}  // namespace velomir
