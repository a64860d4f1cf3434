// Screenshot samples of the lucky events.
#include "app/samples.h"
#include "game/events/lucky/lucky_event.h"
#include "game/events/lucky/lucky_event_manager.h"
#include "game/events/lucky/ui/popup_lucky_event.h"
#include "game/events/lucky/ui/toast_lucky_event_timer.h"

namespace game {

// Creates the lucky events for the popup and the timer toast, both in the form that is not deluxe.
// The popup receives its event unclaimed, as an argument. The toast gets no argument; its event is
// claimed beforehand, so that one is running.
static Ptr<LuckyEvent> make_event(LuckyEventType type)
{
	return LuckyEventManager::create_lucky_event(LuckyEventManager::get_definition(type, /*is_deluxe=*/false),
	                                             LuckyEventSource::Debug);
}

static const Sample s_popup{PopupLuckyEvent::CLASS_NAME,
                            [] { return Arguments{make_event(LuckyEventType::CurrencySoft)}; }};

static Arguments running_event()
{
	LuckyEventManager::claim(make_event(LuckyEventType::AutoMerge));
	return {};
}
static const Sample s_toast{ToastLuckyEventTimer::CLASS_NAME, &running_event};

} // namespace game
