#pragma once

#include <string>

namespace velomir {

// Events that advertisers count too, and their parameters, as Facebook names them.
struct FBStatisticConst {
  static constexpr const char* EVENT_NAME_ACTIVATED_APP = "fb_mobile_activate_app";
  static constexpr const char* EVENT_NAME_DEACTIVATED_APP = "fb_mobile_deactivate_app";
  static constexpr const char* EVENT_NAME_SESSION_INTERRUPTIONS = "fb_mobile_app_interruptions";
  static constexpr const char* EVENT_NAME_TIME_BETWEEN_SESSIONS = "fb_mobile_time_between_sessions";
  static constexpr const char* EVENT_NAME_COMPLETED_REGISTRATION = "fb_mobile_complete_registration";
  static constexpr const char* EVENT_NAME_VIEWED_CONTENT = "fb_mobile_content_view";
  static constexpr const char* EVENT_NAME_SEARCHED = "fb_mobile_search";
  static constexpr const char* EVENT_NAME_RATED = "fb_mobile_rate";
  static constexpr const char* EVENT_NAME_COMPLETED_TUTORIAL = "fb_mobile_tutorial_completion";
  static constexpr const char* EVENT_NAME_PUSH_TOKEN_OBTAINED = "fb_mobile_obtain_push_token";
  static constexpr const char* EVENT_NAME_ADDED_TO_CART = "fb_mobile_add_to_cart";
  static constexpr const char* EVENT_NAME_ADDED_TO_WISHLIST = "fb_mobile_add_to_wishlist";
  static constexpr const char* EVENT_NAME_INITIATED_CHECKOUT = "fb_mobile_initiated_checkout";
  static constexpr const char* EVENT_NAME_ADDED_PAYMENT_INFO = "fb_mobile_add_payment_info";
  static constexpr const char* EVENT_NAME_PURCHASED = "fb_mobile_purchase";
  static constexpr const char* EVENT_NAME_ACHIEVED_LEVEL = "fb_mobile_level_achieved";
  static constexpr const char* EVENT_NAME_UNLOCKED_ACHIEVEMENT = "fb_mobile_achievement_unlocked";
  static constexpr const char* EVENT_NAME_SPENT_CREDITS = "fb_mobile_spent_credits";
  static constexpr const char* EVENT_NAME_CONTACT = "Contact";
  static constexpr const char* EVENT_NAME_CUSTOMIZE_PRODUCT = "CustomizeProduct";
  static constexpr const char* EVENT_NAME_DONATE = "Donate";
  static constexpr const char* EVENT_NAME_FIND_LOCATION = "FindLocation";
  static constexpr const char* EVENT_NAME_SCHEDULE = "Schedule";
  static constexpr const char* EVENT_NAME_START_TRIAL = "StartTrial";
  static constexpr const char* EVENT_NAME_SUBMIT_APPLICATION = "SubmitApplication";
  static constexpr const char* EVENT_NAME_SUBSCRIBE = "Subscribe";
  static constexpr const char* EVENT_NAME_AD_IMPRESSION = "AdImpression";
  static constexpr const char* EVENT_NAME_AD_CLICK = "AdClick";
  static constexpr const char* EVENT_NAME_LIVE_STREAMING_START = "fb_sdk_live_streaming_start";
  static constexpr const char* EVENT_NAME_LIVE_STREAMING_STOP = "fb_sdk_live_streaming_stop";
  static constexpr const char* EVENT_NAME_LIVE_STREAMING_PAUSE = "fb_sdk_live_streaming_pause";
  static constexpr const char* EVENT_NAME_LIVE_STREAMING_RESUME = "fb_sdk_live_streaming_resume";
  static constexpr const char* EVENT_NAME_LIVE_STREAMING_ERROR = "fb_sdk_live_streaming_error";
  static constexpr const char* EVENT_NAME_LIVE_STREAMING_UPDATE_STATUS =
      "fb_sdk_live_streaming_update_status";
  static constexpr const char* EVENT_NAME_PRODUCT_CATALOG_UPDATE = "fb_mobile_catalog_update";

  static constexpr const char* EVENT_PARAM_LIVE_STREAMING_PREV_STATUS = "live_streaming_prev_status";
  static constexpr const char* EVENT_PARAM_LIVE_STREAMING_STATUS = "live_streaming_status";
  static constexpr const char* EVENT_PARAM_LIVE_STREAMING_ERROR = "live_streaming_error";
  static constexpr const char* EVENT_PARAM_CURRENCY = "fb_currency";
  static constexpr const char* EVENT_PARAM_REGISTRATION_METHOD = "fb_registration_method";
  static constexpr const char* EVENT_PARAM_CONTENT_TYPE = "fb_content_type";
  static constexpr const char* EVENT_PARAM_CONTENT = "fb_content";
  static constexpr const char* EVENT_PARAM_CONTENT_ID = "fb_content_id";
  static constexpr const char* EVENT_PARAM_SEARCH_STRING = "fb_search_string";
  static constexpr const char* EVENT_PARAM_SUCCESS = "fb_success";
  static constexpr const char* EVENT_PARAM_MAX_RATING_VALUE = "fb_max_rating_value";
  static constexpr const char* EVENT_PARAM_PAYMENT_INFO_AVAILABLE = "fb_payment_info_available";
  static constexpr const char* EVENT_PARAM_NUM_ITEMS = "fb_num_items";
  static constexpr const char* EVENT_PARAM_LEVEL = "fb_level";
  static constexpr const char* EVENT_PARAM_DESCRIPTION = "fb_description";
  static constexpr const char* EVENT_PARAM_SOURCE_APPLICATION = "fb_mobile_launch_source";
  static constexpr const char* EVENT_PARAM_VALUE_YES = "1";
  static constexpr const char* EVENT_PARAM_VALUE_NO = "0";
  static constexpr const char* EVENT_PARAM_AD_TYPE = "ad_type";
  static constexpr const char* EVENT_PARAM_ORDER_ID = "fb_order_id";
  static constexpr const char* EVENT_PARAM_VALUE_TO_SUM = "_valueToSum";
  static constexpr const char* EVENT_PARAM_PRODUCT_CUSTOM_LABEL_0 = "fb_product_custom_label_0";
  static constexpr const char* EVENT_PARAM_PRODUCT_CUSTOM_LABEL_1 = "fb_product_custom_label_1";
  static constexpr const char* EVENT_PARAM_PRODUCT_CUSTOM_LABEL_2 = "fb_product_custom_label_2";
  static constexpr const char* EVENT_PARAM_PRODUCT_CUSTOM_LABEL_3 = "fb_product_custom_label_3";
  static constexpr const char* EVENT_PARAM_PRODUCT_CUSTOM_LABEL_4 = "fb_product_custom_label_4";
  static constexpr const char* EVENT_PARAM_PRODUCT_CATEGORY = "fb_product_category";
  static constexpr const char* EVENT_PARAM_PRODUCT_APPLINK_IOS_URL = "fb_product_applink_ios_url";
  static constexpr const char* EVENT_PARAM_PRODUCT_APPLINK_IOS_APP_STORE_ID =
      "fb_product_applink_ios_app_store_id";
  static constexpr const char* EVENT_PARAM_PRODUCT_APPLINK_IOS_APP_NAME = "fb_product_applink_ios_app_name";
  static constexpr const char* EVENT_PARAM_PRODUCT_APPLINK_IPHONE_URL = "fb_product_applink_iphone_url";
  static constexpr const char* EVENT_PARAM_PRODUCT_APPLINK_IPHONE_APP_STORE_ID =
      "fb_product_applink_iphone_app_store_id";
  static constexpr const char* EVENT_PARAM_PRODUCT_APPLINK_IPHONE_APP_NAME =
      "fb_product_applink_iphone_app_name";
  static constexpr const char* EVENT_PARAM_PRODUCT_APPLINK_IPAD_URL = "fb_product_applink_ipad_url";
  static constexpr const char* EVENT_PARAM_PRODUCT_APPLINK_IPAD_APP_STORE_ID =
      "fb_product_applink_ipad_app_store_id";
  static constexpr const char* EVENT_PARAM_PRODUCT_APPLINK_IPAD_APP_NAME = "fb_product_applink_ipad_app_name";
  static constexpr const char* EVENT_PARAM_PRODUCT_APPLINK_ANDROID_URL = "fb_product_applink_android_url";
  static constexpr const char* EVENT_PARAM_PRODUCT_APPLINK_ANDROID_PACKAGE =
      "fb_product_applink_android_package";
  static constexpr const char* EVENT_PARAM_PRODUCT_APPLINK_ANDROID_APP_NAME =
      "fb_product_applink_android_app_name";
  static constexpr const char* EVENT_PARAM_PRODUCT_APPLINK_WINDOWS_PHONE_URL =
      "fb_product_applink_windows_phone_url";
  static constexpr const char* EVENT_PARAM_PRODUCT_APPLINK_WINDOWS_PHONE_APP_ID =
      "fb_product_applink_windows_phone_app_id";
  static constexpr const char* EVENT_PARAM_PRODUCT_APPLINK_WINDOWS_PHONE_APP_NAME =
      "fb_product_applink_windows_phone_app_name";
};

enum class SpentCurrencyType { Coin, Credit };

// Tells the network that brought the player what they do, by the names that it knows.
struct FBStatisticUtil {
  // `amount` is the change of the balance, so it is below 0.
  static void LogSpentCredits(SpentCurrencyType type, const std::string& contentId, double amount);
};

}  // namespace velomir
