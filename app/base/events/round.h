/*
 * Declares the events of a running round in three groups: what its screens are told, what the play
 * is asked to do, and which of its values have changed. The groups mostly have types of their own,
 * UICtrlEvent, GamePlayEvent and ModelEvent, so similar names in two groups are still separate
 * events.
 */
#pragma once

#include "framework/core/dispatcher.h"

// The running round and the screens around it.

namespace velomir {

namespace UICtrlMsg_Logic {
// The skins use 31006 to 31009 in this same namespace, so look there too before taking a number.
// The lines aren't sorted either: 31014 stands before 31013.
constexpr UICtrlEvent UIEvent_UpdateScore{31001};
constexpr UICtrlEvent UIEvent_UpdateMove{31002};
constexpr UICtrlEvent UIEvent_UseMagic{31003};
constexpr UICtrlEvent UIEvent_GameSuceess{31004};
constexpr UICtrlEvent UIEvent_GameOver{31005};
constexpr UICtrlEvent UIEvent_RoundWon{31014};
constexpr UICtrlEvent UIEvent_UndoUpdateSet{31013};
constexpr UICtrlEvent UIEvent_RefreshRedPoint{31020};
constexpr UICtrlEvent UIEvent_RefreshAutoStart{31030};
constexpr UICtrlEvent Ctrl_GameModeOpen{33201};
constexpr UICtrlEvent Ctrl_GameModeClose{33202};
constexpr UICtrlEvent Ctrl_UndoOpen{33203};
constexpr UICtrlEvent Ctrl_UndoClose{33204};
constexpr UICtrlEvent Ctrl_ScoreOpen{33209};
constexpr UICtrlEvent Ctrl_ScoreClose{33210};
constexpr UICtrlEvent Ctrl_NewScoreOpen{33211};
constexpr UICtrlEvent Ctrl_NewScoreClose{33212};
constexpr UICtrlEvent Ctrl_FailOpen{33213};
constexpr UICtrlEvent Ctrl_FailClose{33214};
constexpr UICtrlEvent Ctrl_PlayUIOpen{33301};
constexpr UICtrlEvent Ctrl_PlayUIClose{33302};
}  // namespace UICtrlMsg_Logic

namespace GamePlayMsg_Logic {
// The themes add to this namespace as well, with 32009 to 32011, which explains the gap after
// 32008.
constexpr GamePlayEvent GamePlayEvent_PlayHint{32001};
constexpr GamePlayEvent GamePlayUIEvent_PlayUndo{32002};
constexpr GamePlayEvent GamePlayUIEvent_TryMagic{32003};
constexpr GamePlayEvent GameControlUIEvent_Start{32004};
constexpr GamePlayEvent GameControlUIEvent_PlayAgain{32008};
constexpr GamePlayEvent GameControlUIEvent_GameClose{32012};
constexpr GamePlayEvent GameControlUIEvent_RaiseUpScore{32013};
constexpr GamePlayEvent GameControlUIEvent_BalloonRound{32014};
}  // namespace GamePlayMsg_Logic

namespace GamePlayUIModelMsg {
constexpr ModelEvent UIEvent_Score{30101};
constexpr ModelEvent UIEvent_Time{30102};
constexpr ModelEvent UIEvent_Move{30103};
constexpr ModelEvent UIEvent_Rocket{30104};
constexpr ModelEvent UIEvent_Magic_Count{30106};
constexpr ModelEvent UIEvent_Play_Mode{30107};
// The one UICtrlEvent in a group of ModelEvent: listeners have to register for that type.
constexpr UICtrlEvent UIEvent_Game_Close{30108};
constexpr ModelEvent UIEvent_Undo_Cold{30109};
constexpr ModelEvent UIEvent_Spin_Cold{30110};
constexpr ModelEvent UIEvent_Diamond_Animation{30113};
constexpr ModelEvent UIEvent_Balloon_OnClick{30114};
constexpr ModelEvent UIEvent_Magic_Tip{30115};
}  // namespace GamePlayUIModelMsg

}  // namespace velomir
