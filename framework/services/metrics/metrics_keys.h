// Names of the framework's metric events and parameters, by service. EVENT_* are event names, PARAM_* are
// keys of the event data, and JSON_PARAM_* are keys inside a parameter whose value is JSON.
#pragma once

namespace hadrix {

// Only compile-time text constants live here, with no state and no functions: this struct has the
// keys shared by the whole framework, and each struct below serves one service. Texts such as
// "Type" are declared again in several structs, so a change in one does not reach the others. The
// members are static constexpr and thus implicitly inline, so many source files can include the
// header without duplicate definitions. The values are pointers to characters, so compare their
// text and not the pointers.
struct MetricsKeys {
	// The three prefixes repeat how the member names in these structs begin, so a name tells its
	// role: EVENT_LOGIN starts with this one, PARAM_ERROR with the second. A new constant has to
	// follow the same scheme.
	static constexpr const char* VARIABLE_NAME_PREFIX_EVENT_NAME = "EVENT_";
	static constexpr const char* VARIABLE_NAME_PREFIX_PARAMETER = "PARAM_";
	// A name with this prefix also contains PARAM_, at offset 5. To tell the two kinds apart, test
	// how the name begins instead of searching inside it.
	static constexpr const char* VARIABLE_NAME_PREFIX_JSON_PARAMETER = "JSON_PARAM_";
	// RESERVED_KEYS refers to this constant and the next two by name, so a changed text carries
	// over to it, but a new framework-wide key has to be added there by hand.
	static constexpr const char* PARAM_SEQUENCE_ID = "SequenceID";
	static constexpr const char* PARAM_TIME_IN_APP = "TimeInApp";
	// The structs for A/B tests, DLC and IAP declare the same text "Value". The reservation below
	// concerns global event data, not the data of a single event.
	static constexpr const char* PARAM_VALUE = "Value";
	// The one event name here without a "Hadrix:" path; the events of the other structs all start
	// with it.
	static constexpr const char* EVENT_APP_ADDED = "AppAdded";
	// Keys that global event data must not use.
	static constexpr const char* RESERVED_KEYS[] = {PARAM_TIME_IN_APP, PARAM_VALUE, PARAM_SEQUENCE_ID};
};

// Event names are paths joined by colons, from the general to the particular:
// "Hadrix:TermsOfService:Dialogs:Displayed" goes from framework to service to object to action.
// Renaming a member leaves the event as it is, whereas editing its text creates a different event
// name.
struct MetricsKeysTermsOfService {
	static constexpr const char* PARAM_BUTTON = "Button";
	// The current and the previous ID have separate keys, so one event can carry both without one
	// overwriting the other.
	static constexpr const char* PARAM_CURRENT_AD_ID = "CurrentAdID";
	static constexpr const char* PARAM_PREVIOUS_AD_ID = "PreviousAdID";
	static constexpr const char* PARAM_TOTAL_REQUESTS = "TotalRequests";
	static constexpr const char* PARAM_TYPE = "Type";
	static constexpr const char* EVENT_DISPLAYED = "Hadrix:TermsOfService:Dialogs:Displayed";
	static constexpr const char* EVENT_INVALIDATED = "Hadrix:TermsOfService:Dialogs:Invalidated";
	static constexpr const char* EVENT_PRESSED = "Hadrix:TermsOfService:Dialogs:Pressed";
};

struct MetricsKeysABTest {
	static constexpr const char* PARAM_TYPE = "Type";
	static constexpr const char* PARAM_VALUE = "Value";
	static constexpr const char* EVENT_INVALID_VARIABLE = "Hadrix:ABTest:InvalidVariable";
};

// The kind of notification is a part of the path ("Notifications:Local"), while the member name
// leaves it out.
struct MetricsKeysLocalNotifications {
	static constexpr const char* PARAM_TYPE = "Type";
	static constexpr const char* EVENT_NOTIFICATION_PRESSED = "Hadrix:Notifications:Local:Pressed";
};

// Two levels of keys are used here. A JSON_PARAM_* key belongs inside the JSON text that is itself
// the value of a PARAM_* key; placed directly in the event data it would become a separate
// parameter.
struct MetricsKeysAccountsManager {
	static constexpr const char* PARAM_ADDITIONAL_DATA = "AdditionalData";
	static constexpr const char* PARAM_ERROR = "Error";
	static constexpr const char* JSON_PARAM_ERROR_STR = "ErrorStr";
	static constexpr const char* JSON_PARAM_PREVIOUS_ID = "PreviousID";
	static constexpr const char* JSON_PARAM_CURRENT_ID = "CurrentID";
	static constexpr const char* EVENT_RENEW_TOKEN = "Hadrix:AccountsManager:RenewToken";
	static constexpr const char* EVENT_LOGOUT = "Hadrix:AccountsManager:Logout";
	static constexpr const char* EVENT_LOGIN = "Hadrix:AccountsManager:Login";
	static constexpr const char* EVENT_CREATE = "Hadrix:AccountsManager:Create";
};

// The path says CrashDetectionManager although the struct name has no "Manager", so an event's
// text cannot be derived from the C++ names.
struct MetricsKeysCrashDetection {
	static constexpr const char* EVENT_PROBLEM_DETECTED =
	    "Hadrix:CrashDetectionManager:ShutDownProblemDetected";
};

// The member says AUTHENTICATED but the text ends in "Connect", the same ending as for Google Play
// Games. The two events differ only in the third part of the path.
struct MetricsKeysGameCenter {
	static constexpr const char* EVENT_AUTHENTICATED = "Hadrix:Social:GameCenter:Connect";
};

struct MetricsKeysGooglePlayGames {
	static constexpr const char* EVENT_CONNECTED = "Hadrix:Social:GooglePlayGames:Connect";
};

// These events share the "Hadrix:Ads:" beginning with the banner and interstitial events of
// MetricsKeysAdSystem, so a filter on that beginning matches both structs.
struct MetricsKeysCrossPromo {
	static constexpr const char* PARAM_ADDITIONAL_DATA = "AdditionalData";
	static constexpr const char* PARAM_ERROR = "Error";
	static constexpr const char* PARAM_SOURCE = "Source";
	static constexpr const char* PARAM_TOTAL_DISPLAYS = "TotalDisplays";
	static constexpr const char* PARAM_TYPE = "Type";
	static constexpr const char* EVENT_DEBUG_INFO = "Hadrix:Ads:CrossPromo:Debug";
	// Easily confused with EVENT_INSTALLED: this text ends in "InstalledGamesList", the other in
	// "CrossPromoInstall".
	static constexpr const char* EVENT_INSTALL_INFO = "Hadrix:Ads:CrossPromo:InstalledGamesList";
	static constexpr const char* EVENT_INSTALLED = "Hadrix:Ads:CrossPromo:CrossPromoInstall";
	static constexpr const char* EVENT_PRESSED = "Hadrix:Ads:CrossPromo:Pressed";
};

// The *_FAIL members do not share one ending in their texts. Most end in "Failed", but deleting a
// bundle, deleting a file and writing to disk end in "Error", so a filter on "Failed" misses those
// three.
struct MetricsKeysDLC {
	static constexpr const char* PARAM_ADDITIONAL_DATA = "AdditionalData";
	static constexpr const char* PARAM_AUTO_RESUME = "AutoResume";
	static constexpr const char* PARAM_ERROR = "Error";
	static constexpr const char* PARAM_ERROR_STR = "ErrorStr";
	static constexpr const char* PARAM_NAME = "Name";
	static constexpr const char* PARAM_SOURCE = "Source";
	static constexpr const char* PARAM_TYPE = "Type";
	static constexpr const char* PARAM_VALUE = "Value";
	static constexpr const char* PARAM_WIFI_ONLY = "WifiOnly";
	// Error, ErrorStr and Source exist at both levels with identical text. Only the place tells
	// them apart: "Error" in the event data is PARAM_ERROR, "Error" inside a JSON value is this
	// key.
	static constexpr const char* JSON_PARAM_ERROR = "Error";
	static constexpr const char* JSON_PARAM_ERROR_STR = "ErrorStr";
	static constexpr const char* JSON_PARAM_SOURCE = "Source";
	static constexpr const char* EVENT_CHUNK_HASH_FAIL = "Hadrix:DLC:ChunkHashFailed";
	static constexpr const char* EVENT_CREATE_CACHE_FAIL = "Hadrix:DLC:CreateCacheDirectoryFailed";
	static constexpr const char* EVENT_DELETE_BUNDLE_FAIL = "Hadrix:DLC:DeleteBundleError";
	static constexpr const char* EVENT_DELETE_FILE_FAIL = "Hadrix:DLC:DeleteFileError";
	static constexpr const char* EVENT_DISK_WRITE_FAIL = "Hadrix:DLC:DiskWriteError";
	static constexpr const char* EVENT_DOWNLOAD_FAIL = "Hadrix:DLC:DownloadFailed";
	static constexpr const char* EVENT_DOWNLOAD_REQUEST = "Hadrix:DLC:DownloadRequested";
	static constexpr const char* EVENT_DOWNLOAD_SUCCESS = "Hadrix:DLC:DownloadSucceeded";
	static constexpr const char* EVENT_GET_MANIFEST_FILE_FAIL = "Hadrix:DLC:GetManifestFileFailed";
	static constexpr const char* EVENT_GET_MANIFEST_URL_FAIL = "Hadrix:DLC:GetManifestUrlFailed";
	static constexpr const char* EVENT_LOAD_ASYNC_FAIL = "Hadrix:DLC:LoadAsyncFailed";
	static constexpr const char* EVENT_LOAD_FAIL = "Hadrix:DLC:LoadFailed";
};

// The ad formats are split over two paths: banners and interstitials are under "Hadrix:Ads:",
// videos and the offerwall under "Hadrix:Monetization:". A filter on one path therefore sees only
// half of the formats.
struct MetricsKeysAdSystem {
	static constexpr const char* PARAM_ADDITIONAL_DATA = "AdditionalData";
	static constexpr const char* PARAM_ERROR = "Error";
	static constexpr const char* PARAM_PLACEMENT = "Placement";
	static constexpr const char* PARAM_PROVIDER = "Provider";
	static constexpr const char* PARAM_REWARD_DATA = "RewardData";
	static constexpr const char* PARAM_SOURCE = "Source";
	static constexpr const char* PARAM_TYPE = "Type";
	static constexpr const char* EVENT_BANNER_FAILED_TO_LOAD = "Hadrix:Ads:Banner:FailedToLoad";
	static constexpr const char* EVENT_BANNER_PRESSED = "Hadrix:Ads:Banner:Pressed";
	static constexpr const char* EVENT_BANNER_DISPLAYED = "Hadrix:Ads:Banner:Displayed";
	static constexpr const char* EVENT_BANNER_REQUESTED = "Hadrix:Ads:Banner:Requested";
	static constexpr const char* EVENT_INCENT_VIDEO_FAILED_TO_LOAD = "Hadrix:Monetization:Video:FailedToLoad";
	static constexpr const char* EVENT_INCENT_VIDEO_DISMISSED = "Hadrix:Monetization:Video:Dismissed";
	static constexpr const char* EVENT_INCENT_VIDEO_DISPLAYED = "Hadrix:Monetization:Video:Displayed";
	static constexpr const char* EVENT_INCENT_VIDEO_PRESSED = "Hadrix:Monetization:Video:Pressed";
	static constexpr const char* EVENT_INCENT_VIDEO_REQUESTED = "Hadrix:Monetization:Video:Requested";
	// Earned, failed and granted are separate events, so a reward that was earned can be compared
	// with what became of it. The offerwall has the same three endings.
	static constexpr const char* EVENT_INCENT_VIDEO_REWARD_EARNED = "Hadrix:Monetization:Video:RewardEarned";
	static constexpr const char* EVENT_INCENT_VIDEO_REWARD_FAILED = "Hadrix:Monetization:Video:RewardFailed";
	static constexpr const char* EVENT_INCENT_VIDEO_REWARD_GRANTED =
	    "Hadrix:Monetization:Video:RewardGranted";
	// Only the video format has this event; the other three have no counterpart.
	static constexpr const char* EVENT_INCENT_VIDEO_DISPLAY_MISSED =
	    "Hadrix:Monetization:Video:DisplayMissed";
	// Interstitials, videos and the offerwall share five endings: FailedToLoad, Dismissed,
	// Displayed, Pressed and Requested. Banners have four of them, without Dismissed.
	static constexpr const char* EVENT_INTERSTITIAL_FAILED_TO_LOAD = "Hadrix:Ads:Interstitial:FailedToLoad";
	static constexpr const char* EVENT_INTERSTITIAL_DISMISSED = "Hadrix:Ads:Interstitial:Dismissed";
	static constexpr const char* EVENT_INTERSTITIAL_DISPLAYED = "Hadrix:Ads:Interstitial:Displayed";
	static constexpr const char* EVENT_INTERSTITIAL_PRESSED = "Hadrix:Ads:Interstitial:Pressed";
	static constexpr const char* EVENT_INTERSTITIAL_REQUESTED = "Hadrix:Ads:Interstitial:Requested";
	static constexpr const char* EVENT_OFFERWALL_FAILED_TO_LOAD =
	    "Hadrix:Monetization:Offerwall:FailedToLoad";
	static constexpr const char* EVENT_OFFERWALL_DISPLAYED = "Hadrix:Monetization:Offerwall:Displayed";
	static constexpr const char* EVENT_OFFERWALL_DISMISSED = "Hadrix:Monetization:Offerwall:Dismissed";
	static constexpr const char* EVENT_OFFERWALL_PRESSED = "Hadrix:Monetization:Offerwall:Pressed";
	static constexpr const char* EVENT_OFFERWALL_REQUESTED = "Hadrix:Monetization:Offerwall:Requested";
	static constexpr const char* EVENT_OFFERWALL_REWARD_EARNED = "Hadrix:Monetization:Offerwall:RewardEarned";
	static constexpr const char* EVENT_OFFERWALL_REWARD_FAILED = "Hadrix:Monetization:Offerwall:RewardFailed";
	static constexpr const char* EVENT_OFFERWALL_REWARD_GRANTED =
	    "Hadrix:Monetization:Offerwall:RewardGranted";
};

// These events use the same "Hadrix:Monetization:Offerwall:" path as the general offerwall events.
// The word "Tapjoy" in the last part keeps them distinct: "TapjoyFailedToLoadPlacement" here,
// "FailedToLoad" there.
struct MetricsKeysTapjoy {
	static constexpr const char* PARAM_ADDITIONAL_DATA = "AdditionalData";
	static constexpr const char* PARAM_PLACEMENT = "Placement";
	static constexpr const char* JSON_PARAM_ERROR_MSG = "ErrorMsg";
	static constexpr const char* JSON_PARAM_REQUEST_DURATION = "RequestDuration";
	static constexpr const char* EVENT_CONTENT_NOT_READY =
	    "Hadrix:Monetization:Offerwall:TapjoyContentNotReady";
	static constexpr const char* EVENT_CONTENT_READY = "Hadrix:Monetization:Offerwall:TapjoyContentReady";
	static constexpr const char* EVENT_FAILED_TO_LOAD =
	    "Hadrix:Monetization:Offerwall:TapjoyFailedToLoadPlacement";
	static constexpr const char* EVENT_LIFTIME_POINTS_INVALID =
	    "Hadrix:Monetization:Offerwall:TapjoyLifetimePointError";
	static constexpr const char* EVENT_NOT_CONNECTED = "Hadrix:Monetization:Offerwall:TapjoyNotConnected";
	// The overdrawn, partial and zero spend events all contain "TapjoyError". The lifetime points
	// event has "Error" at its end instead, so a search for "TapjoyError" does not find it.
	static constexpr const char* EVENT_OVERDRAW_SPEND =
	    "Hadrix:Monetization:Offerwall:TapjoyErrorOverdrawnSpend";
	static constexpr const char* EVENT_PARTIAL_SPEND =
	    "Hadrix:Monetization:Offerwall:TapjoyErrorPartialSpend";
	static constexpr const char* EVENT_TIME_TO_REWARD = "Hadrix:Monetization:Offerwall:TapjoyTimeToReward";
	static constexpr const char* EVENT_ZERO_SPEND = "Hadrix:Monetization:Offerwall:TapjoyErrorZeroSpend";
};

// ProductID and TransactionID are declared at both levels with equal text, so choose the constant
// by where the value goes: PARAM_* for the event data, JSON_PARAM_* inside a JSON value.
struct MetricsKeysIAP {
	static constexpr const char* PARAM_ADDITIONAL_DATA = "AdditionalData";
	static constexpr const char* PARAM_CURRENCY_CODE = "CurrencyCode";
	static constexpr const char* PARAM_ERROR = "Error";
	static constexpr const char* PARAM_OFFER = "Offer";
	static constexpr const char* PARAM_ORDER_ID = "OrderID";
	static constexpr const char* PARAM_PACKAGE_NAME = "PackageName";
	// Price, TargetPricePoint and USDPrice are three distinct keys, so one event can hold all
	// three values side by side.
	static constexpr const char* PARAM_PRICE = "Price";
	static constexpr const char* PARAM_PRODUCT_ID = "ProductID";
	static constexpr const char* PARAM_PRODUCT_TYPE = "ProductType";
	static constexpr const char* PARAM_PURCHASE_TIME = "PurchaseTime";
	static constexpr const char* PARAM_RETURN_CODE = "ReturnCode";
	static constexpr const char* PARAM_SOURCE = "Source";
	static constexpr const char* PARAM_TARGET_PRICE_POINT = "TargetPricePoint";
	static constexpr const char* PARAM_TRANSACTION_ID = "TransactionID";
	static constexpr const char* PARAM_TYPE = "Type";
	static constexpr const char* PARAM_USD_PRICE = "USDPrice";
	static constexpr const char* PARAM_VALUE = "Value";
	static constexpr const char* PARAM_GAME_INFO = "GameInfo";
	static constexpr const char* JSON_PARAM_COUNT = "Count";
	static constexpr const char* JSON_PARAM_EVENT = "Event";
	static constexpr const char* JSON_PARAM_FUNCTION = "Function";
	static constexpr const char* JSON_PARAM_GOOGLE_PURCHASE = "GooglePurchase";
	static constexpr const char* JSON_PARAM_PLATFORM = "Platform";
	static constexpr const char* JSON_PARAM_PRODUCT_ID = "ProductID";
	static constexpr const char* JSON_PARAM_QUANTITY = "Quantity";
	static constexpr const char* JSON_PARAM_RECEIPT = "Receipt";
	static constexpr const char* JSON_PARAM_RECEIPT_ID = "ReceiptID";
	static constexpr const char* JSON_PARAM_SEND_COUNT = "SendCount";
	static constexpr const char* JSON_PARAM_TRANSACTION_ID = "TransactionID";
	static constexpr const char* EVENT_CREATE_SAVE_DIRECTORY_FAILED =
	    "Hadrix:Monetization:IAP:CreateSaveDirectoryFailed";
	static constexpr const char* EVENT_DEBUG = "Hadrix:Monetization:IAP:Debug";
	static constexpr const char* EVENT_DUPLICATE_RECEIPT_ID = "Hadrix:Monetization:IAP:DuplicateReceiptID";
	static constexpr const char* EVENT_FAILED_TO_FIND_OFFER_FOR_RECEIPT =
	    "Hadrix:Monetization:IAP:FailedToFindOfferForReceipt";
	static constexpr const char* EVENT_FAILED_TO_FIND_RECEIPT_FOR_REMOVAL =
	    "Hadrix:Monetization:IAP:FailedToFindReceiptForRemoval";
	// The completed, failed and initiated events share the beginning
	// "Hadrix:Monetization:IAP:Purchase", which finds all three stages of a purchase at once.
	static constexpr const char* EVENT_PURCHASE_COMPLETED = "Hadrix:Monetization:IAP:PurchaseCompleted";
	static constexpr const char* EVENT_PURCHASE_FAILED = "Hadrix:Monetization:IAP:PurchaseFailed";
	static constexpr const char* EVENT_PURCHASE_INITIATED = "Hadrix:Monetization:IAP:PurchaseInitiated";
	// Member and text differ in form here and in the next constant: SERIALIZED becomes
	// "Serialize", and PENDING_PURCHASE becomes "PendingPurchases". Search recorded events for the
	// text, not for the member name.
	static constexpr const char* EVENT_SERIALIZED_RECEIPTS_FILE_FAILED =
	    "Hadrix:Monetization:IAP:SerializeReceiptsFileFailed";
	static constexpr const char* EVENT_SERIALIZED_PENDING_PURCHASE_FILE_FAILED =
	    "Hadrix:Monetization:IAP:SerializePendingPurchasesFileFailed";
	static constexpr const char* EVENT_STORE_RETURNED = "Hadrix:Monetization:IAP:StoreReturned";
};

} // namespace hadrix
