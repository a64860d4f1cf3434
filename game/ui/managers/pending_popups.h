// The ordered table of popups that wait until the player is not busy.
#pragma once

#include <cstdint>
#include <string_view>

namespace game {

enum class UISource : int32_t;

// A caller marks a popup as pending with PendingPopups::flag<PopupAssetBundle>() = true. On its turn the
// popup is shown and its flag is cleared, unless its class registers a Rule:
//
//	class PopupOfferwall : public PopupBase { ...
//		static bool show_if_pending(UISource source);
//		static inline const PendingPopups::Rule s_rule{CLASS_NAME, &show_if_pending};
class PendingPopups {
public:
	enum Group { Anytime, HomeScreen, CalmBoard };   // when a popup may be shown
	using ShowIfPending = bool (*)(UISource source); // returns whether it showed the popup

	struct Rule {
		Rule(std::string_view class_name, ShowIfPending show_if_pending);
	};
	static bool& flag(std::string_view class_name);
	template<class T> static bool& flag() { return flag(T::CLASS_NAME); }
	static bool show_first(Group group, UISource source); // returns whether a popup was shown
};

} // namespace game
