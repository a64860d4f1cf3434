// Asks the server for the address of the newest content manifest.
#pragma once

#include "engine/core/event.h"
#include "framework/net/calls/qv_server_relay.h"

namespace hadrix {

// A plain, signed call. The reply's data holds the address under "url". If the service has no address, the
// relay finishes at once, without an error and without data.
class DownloadManagerApiRelay : public QVServerRelay {
public:
	static constexpr const char* KEY_ACTION = "action";
	static constexpr const char* DEFAULT_ACTION = "dlc/get_manifest";
	static constexpr const char* KEY_ERROR = "err";

	explicit DownloadManagerApiRelay(SharedMap server_post_data = {}); // adds the action if the data has none
	void send() override;
	void process_server_response(const engine::ValueMap& result) override;

	static Dispatch* get_dispatch(); // shared by all instances; null if the service has no usable address

	static inline engine::Event<> on_message_sent_event;
	static inline engine::Event<> on_message_received_event;

private:
	void set_dispatch_controls(Dispatch& dispatch) const;

	static inline std::string s_target_url;
	static inline std::shared_ptr<Dispatch> s_dispatch;
	SharedMap m_server_post_data;
};

} // namespace hadrix
