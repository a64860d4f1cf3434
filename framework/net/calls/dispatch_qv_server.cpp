/*
 * Sends dictionaries to the API server as one QVServerCall each, set up from the connection's
 * controls. A send to a channel records its call in m_server_calls, and the finished event uses
 * that record to find the channel again. A send with a callback keeps no record and passes the
 * result straight on.
 */
#include "framework/net/calls/dispatch_qv_server.h"

#include <algorithm>

namespace hadrix {

using engine::ValueMap;

std::shared_ptr<Dispatch> DispatchQVServer::clone_and_connect(const engine::Url& uri,
                                                              const std::string& network_name)
{
	if (!std::ranges::count(URISchemes, uri.scheme)) return nullptr;
	engine::Url url = uri;
	url.scheme = uri.scheme == "qvs" ? "https" : "http";
	const auto connection = std::make_shared<DispatchQVServer>();
	connection->NetworkName = network_name;
	connection->m_server_url = url.text();
	return connection;
}

std::shared_ptr<QVServerCall> DispatchQVServer::create_server_call(SharedMap data) const
{
	const std::shared_ptr<engine::Value> query = control(QV_SERVER_CALL_QUERY_PARAMS_KEY);
	// The query map shares ownership with the whole control value but points at the map inside it.
	// The call therefore writes into the control's own map, and that map outlives a replaced
	// control. It is null if the control holds no map.
	return std::make_shared<QVServerCall>(
	    m_server_url, SharedMap(query, query->get_if<ValueMap>()), std::move(data),
	    control(QV_SERVER_CALL_ENCRYPTION_FLAG_KEY)->get_or(false),
	    control(QV_SERVER_CALL_SYSTEM_VERSION_KEY)->get_or(QVServerCall::SYSTEM_VERSION),
	    control(QV_SERVER_CALL_SECURE_CALL_NONCE_KEY)->get_or(std::string()));
}

void DispatchQVServer::send(SharedMap data, const std::string& target_channel)
{
	const std::shared_ptr<QVServerCall> server_call = create_server_call(std::move(data));
	server_call->on_call_finished_event.add(
	    [this, lifetime = weak_from_this()](QVServerCall& finished, const ValueMap& result) {
		    // The lock also keeps this connection alive while the callback runs, even if the
		    // callback drops the last other reference.
		    if (const auto alive = lifetime.lock()) on_call_finished_listener(finished, result);
	    });
	// Recorded before connect(), so that a call which finishes at once still finds its channel.
	m_server_calls.push_back({target_channel, server_call});
	server_call->connect();
}

void DispatchQVServer::send(SharedMap data, ReceiveCallback receive_callback)
{
	const std::shared_ptr<QVServerCall> server_call = create_server_call(std::move(data));
	if (receive_callback)
		server_call->on_call_finished_event.add(
		    [callback = std::move(receive_callback)](QVServerCall&, const ValueMap& result) {
			    callback(result);
		    });
	server_call->connect();
}

void DispatchQVServer::on_call_finished_listener(QVServerCall& server_call, const ValueMap& result)
{
	const auto record = std::ranges::find_if(m_server_calls, [&](const ServerCallMetadata& each) {
		return each.ServerCall.get() == &server_call;
	});
	if (record == m_server_calls.end()) return;
	// The channel is copied and the record erased before the callback runs, because a callback
	// that sends again can grow m_server_calls and invalidate the iterator.
	const std::string channel = record->Channel;
	m_server_calls.erase(record);
	call(result, channel);
}

} // namespace hadrix
