#include "platform/store/store_sheet.h"

#include "engine/ui/label.h"
#include "platform/window.h"

#include <utility>

namespace platform {

void StoreSheet::ask(const std::string& title, const std::string& price, Answered on_answered)
{
	const bool is_asked = root_in_window() || s_store_answer == StoreAnswer::Ask;
	StoreSheet* const sheet = is_asked ? make<StoreSheet>() : nullptr;
	if (!sheet) return on_answered(s_store_answer == StoreAnswer::Buy);
	sheet->m_on_answered = std::move(on_answered);
	sheet->m_label_title->set_text(title);
	sheet->m_label_price->set_text(price);
	sheet->show();
}

void StoreSheet::answer(bool is_bought)
{
	close();
	if (m_on_answered) std::exchange(m_on_answered, nullptr)(is_bought);
}

} // namespace platform
