#pragma once

namespace velomir {

// The names of events as the statistics know them. A few differ from their constants, and four begin with a
// blank: whoever counts them expects it so.
struct StatisticConst {
#define NAMED(name) static constexpr const char* name = #name
  NAMED(prop_rocket_ad_btn_click);
  NAMED(prop_rocket_ad_btn_click_success);
  NAMED(prop_magic_ad_btn_click);
  NAMED(prop_magic_ad_btn_click_success);
  NAMED(game_play_hint_btn_click);
  NAMED(game_play_undo_btn_click);
  NAMED(game_play_undo_ad_btn_click);
  NAMED(game_play_undo_ad_btn_click_success);
  NAMED(user_first_card_game);
  NAMED(user_card_game_times);
  NAMED(settle_share_btn_click);
  NAMED(settle_free_diamond_btn_success);
  NAMED(settle_return_btn_click);
  NAMED(settle_restart_btn_click);
  NAMED(skin_front_ad_first_btn_click);
  NAMED(skin_front_ad_first_btn_click_success);
  NAMED(skin_front_ad_second_btn_click);
  NAMED(skin_front_ad_second_btn_click_success);
  NAMED(skin_back_ad_first_btn_click);
  NAMED(skin_back_ad_first_btn_click_success);
  NAMED(skin_back_ad_second_btn_click);
  NAMED(skin_back_ad_second_btn_click_success);
  NAMED(skin_background_ad_first_btn_click);
  NAMED(skin_background_ad_first_btn_click_success);
  NAMED(skin_background_ad_second_btn_click);
  NAMED(skin_background_ad_second_btn_click_success);
  NAMED(mission_ui_daily_mission_finish);
  NAMED(mission_ui_daily_mission_get);
  NAMED(spin_ad_btn_click);
  NAMED(spin_ad_btn_click_success);
  NAMED(spin_extra_ad_btn_click);
  NAMED(spin_extra_ad_btn_click_success);
  NAMED(level_ui_relife_ad_btn_click);
  NAMED(level_ui_relife_ad_btn_click_success);
  NAMED(level_ui_exchange_gold_ad_btn_click);
  NAMED(level_ui_exchange_gold_ad_btn_click_success);
  NAMED(gifts_switch_on);
  NAMED(gifts_switch_open_duration);
  NAMED(PayPal_turn_on);
  NAMED(Paypal_homepage);
  NAMED(PayPal_impression);
  NAMED(PayPal_click);
  NAMED(PayPal_reward_success);
  static constexpr const char* Video_Load_File = "Video_Load_Fail";
  NAMED(os_arch);
  NAMED(init_launcher_page);
  NAMED(new_user_init_launcher_page);
  NAMED(launcher_time);
  NAMED(new_user_onResume);
  NAMED(push_click);
  NAMED(push_receiver);
  NAMED(utm);
  NAMED(init_loading_page);
  NAMED(init_main_page);
  NAMED(loading_time);
  NAMED(new_user_init_main_page);
  NAMED(new_user_loading_time);
  NAMED(network_error);
  NAMED(networkavailable_connect_error);
  NAMED(networkavailable_connect_delay);
  NAMED(networkavailable_delay);
  NAMED(ws_best_url);
  NAMED(game_settings_url_request);
  NAMED(game_settings_url_success);
  NAMED(game_settings_url_fail);
  NAMED(offline_video_ad_btn_click);
  static constexpr const char* offline_video_ad_btn_click_success = "offline_video_ad_btn_click_succeed";
  NAMED(raffle_buy_ticket_btn_click);
  NAMED(raffle_watch_more_people_btn_click);
  NAMED(invite_ui_invite_btn_click);
  static constexpr const char* invite_ui_invite_code_copy_btn_click = "invite_ui_invitecode_copy_btn_click";
  NAMED(invite_ui_invite_link_copy_btn_click);
  NAMED(invite_ui_invite_link_input_btn_click);
  NAMED(invite_ui_invite_link_input_success);
  NAMED(invite_ui_distribution_btn_get_click);
  NAMED(invite_ui_distribution_btn_get_success);
  NAMED(wakeUp_ui_wakeup_btn_click);
  NAMED(wakeUp_ui_wakeup_btn_click_success);
  NAMED(setting_ui_signin_account_btn_click);
  static constexpr const char* setting_ui_bind_mobile_btn_click = "setting_ui_signin_account_click";
  NAMED(setting_ui_rate_btn_click);
  NAMED(setting_ui_feedback_btn_click);
  NAMED(basicInfo_coin_btn_click);
  NAMED(basicInfo_diamond_btn_click);
  static constexpr const char* basicInfos_cash_btn_click = "sbasicInfo_cash_btn_click";
  NAMED(checkin_ui_checkin_btn_click);
  NAMED(checkin_ui_checkin_btn_click_failed);
  NAMED(checkin_ui_checkin_btn_click_video_failed);
  NAMED(new_user_video_ad_play);
  NAMED(new_user_video_ad_complete);
  NAMED(new_user_interstitial_ad_show);
  NAMED(new_user_share);
  NAMED(video_ad_play);
  NAMED(video_ad_complete);
  NAMED(interstitial_ad_show);
  NAMED(share);
  NAMED(paypaltrial_share);
  NAMED(paypaltrial_ad_click);
  NAMED(paypaltrial_ad_success);
  NAMED(paypaltrial_entry_click);
  NAMED(paypaltrial_redeem);
  NAMED(googleplayCard_ad_click);
  NAMED(googleplayCard_ad_success);
  NAMED(googleplayCard_ui_popup_level);
  NAMED(video_sdk_request);
  NAMED(video_sdk_impression);
  NAMED(video_sdk_rewarded);
  NAMED(video_sdk_click);
  NAMED(interstitial_sdk_request);
  NAMED(interstitial_sdk_impression);
  static constexpr const char* interstitial_sdk_click = " interstitial_sdk_click";
  static constexpr const char* banner_sdk_request = " banner_sdk_request";
  static constexpr const char* banner_sdk_impression = " banner_sdk_impression";
  static constexpr const char* banner_sdk_click = " banner_sdk_click";
  NAMED(pp_card_reward_dialog);
  NAMED(pp_card_reward_success);
  NAMED(pp_card_redeem_success);
  NAMED(pp_card_redeem_fail);
#undef NAMED
};

// Events that advertisers count too, and their parameters.
struct FBStatisticConst {
  static constexpr const char* EVENT_NAME_ACTIVATED_APP = "fb_mobile_activate_app";
  static constexpr const char* EVENT_NAME_SPENT_CREDITS = "fb_mobile_spent_credits";
  static constexpr const char* EVENT_PARAM_CONTENT_TYPE = "fb_content_type";
  static constexpr const char* EVENT_PARAM_CONTENT_ID = "fb_content_id";
};

}  // namespace velomir
