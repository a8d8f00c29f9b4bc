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
  StatisticsBinding& com = Com();
  const PreferencesMgr& prefs = *PreferencesMgr::Instance();
  const bool isThree = com.cont_toggle->GetPage() == StatisticsBinding::Toggle::three;
  const RoundStatistics& record = isThree ? prefs.exStatistic : prefs.statistic;
  com.text_gameWon->value->SetText(WriteNumber(record.wonCount));
  com.text_gameFailed->value->SetText(WriteNumber(record.failedCount));
  com.text_gamePlayed->value->SetText(WriteNumber(record.playedCount));
  com.text_winRate->value->SetText(WritePercent(std::nearbyint(record.winRate * 100) / 100));
  const bool hasWon = record.fastestTime > 0;
  com.text_fastestTime->value->SetText(hasWon ? DateTimeMgr::GetIntervalMSTextEn(record.fastestTime) : "–");
  com.text_fewestMoves->value->SetText(hasWon ? WriteNumber(record.fewestMoves) : "–");
  com.text_topScores->value->SetText(WriteNumber(prefs.max_score));
}

}  // namespace velomir
