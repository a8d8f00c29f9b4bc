#include "app/lobby/statistics/statistics_ui.h"

#include <cmath>

#include "app/config/written.h"
#include "app/session/preferences_mgr.h"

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
  com.won->value->SetText(WriteNumber(record.wonCount));
  com.failed->value->SetText(WriteNumber(record.failedCount));
  com.played->value->SetText(WriteNumber(record.playedCount));
  com.winRate->value->SetText(WritePercent(std::nearbyint(record.winRate * 100) / 100));
  const bool hasWon = record.fastestTime > 0;
  com.fastestTime->value->SetText(hasWon ? DateTimeMgr::GetIntervalMSTextEn(record.fastestTime) : "–");
  com.fewestMoves->value->SetText(hasWon ? WriteNumber(record.fewestMoves) : "–");
  com.topScores->value->SetText(WriteNumber(prefs.max_score));
}

}  // namespace velomir
