// The sheet on which the store's stand-in asks the player to confirm a purchase.
#pragma once

#include "engine/core/function.h"
#include "engine/objects/action.h"
#include "engine/objects/field.h"
#include "platform/overlay.h"

namespace engine {
class UILabel;
}

namespace platform {

// How the store answers a purchase when there is no window. `Ask` opens the sheet even then.
enum class StoreAnswer { Buy, Cancel, Ask };
inline StoreAnswer s_store_answer = StoreAnswer::Buy;

class StoreSheet : public Overlay {
	COMPONENT(StoreSheet, Overlay)
	using Answered = std::function<void(bool is_bought)>;

	// Opens the sheet, or answers with s_store_answer before it returns.
	static void ask(const std::string& title, const std::string& price, Answered on_answered);

	void on_buy_click() { answer(true); }
	void on_cancel_click() { answer(false); }
	ACTIONS(on_buy_click, on_cancel_click)

protected:
	void on_back_key() override { on_cancel_click(); }

private:
	void answer(bool is_bought);

	Answered m_on_answered;
	engine::Ref<engine::UILabel> m_label_title;
	engine::Ref<engine::UILabel> m_label_price;

	FIELDS(m_label_title, m_label_price)
};

} // namespace platform
