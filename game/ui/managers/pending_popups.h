// The popups that wait for a free moment.
#pragma once

#include "game/enums/ui_source.h"

#include <string_view>

namespace game {

// Whoever wants such a popup marks it as pending: PendingPopups::flag("PopupDailyReward") = true. In its turn
// it is shown and no longer pending, unless its class has a rule of its own.
//
//	class PopupOfferwall : public PopupBase { ...
//		static bool show_if_pending(UISource source);
//		static inline const PendingPopups::Rule s_rule{CLASS_NAME, &show_if_pending};
class PendingPopups {
public:
	enum Group { Anytime, HomeScreen, CalmBoard };   // when they may come
	using ShowIfPending = bool (*)(UISource source); // whether it has shown its popup

	struct Rule {
		Rule(std::string_view class_name, ShowIfPending show_if_pending);
	};
	static bool& flag(std::string_view class_name);
	static bool show_first(Group group, UISource source); // the first that is pending
};

} // namespace game
