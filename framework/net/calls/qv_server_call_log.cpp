// The records that a call writes to the network log.
#include "engine/core/loop.h"
#include "framework/net/calls/network_message.h"
#include "framework/net/calls/qv_server_call.h"
#include "framework/runtime/device/qa_toolkit.h"
#include "framework/runtime/diagnostics/debug_manager.h"
#include "framework/runtime/diagnostics/file_logger.h"
#include "framework/runtime/text/json_utility.h"

namespace hadrix {

using engine::Value;
using engine::ValueList;
using engine::ValueMap;

static constexpr const char* MASK = "********";

static bool is_detailed() { return DebugManager::IsDebugBuild() || QAToolkit::Instance().IsAvailable(); }

// A "nonce" from the server replaces the session token in one call, so it is a credential too.
static bool is_credential(const std::string& name)
{
	return name.ends_with(QVServerCall::KEY_SESSION_TOKEN) || name == "password_hash" ||
	       name == QVServerCall::KEY_NONCE;
}

// Returns a copy in which the credentials are masked, at any depth.
static Value masked(const Value& value)
{
	if (const ValueList* const list = value.get_if<ValueList>()) {
		ValueList copy;
		for (const Value& element : *list) copy.push_back(masked(element));
		return copy;
	}
	const ValueMap* const map = value.get_if<ValueMap>();
	if (!map) return value;
	ValueMap copy;
	for (const auto& [name, member] : *map)
		copy.set(name, is_credential(name) ? Value(MASK) : masked(member));
	return copy;
}

static std::string masked_json(const ValueMap& map)
{
	return JSONUtility::encode_json_in_order(*masked(map).get_if<ValueMap>()).value_or("");
}

static void write(const NetworkMessage& record)
{
	FileLogger::log(record.to_string(), QVServerCall::NETWORK_FILE_LOG_NAME);
}

NetworkMessage QVServerCall::make_log_record(bool is_send) const
{
	using Type = NetworkMessage::NetworkMessageType;
	NetworkMessage record;
	record.MessageName = Action;
	record.MessageType = is_send ? Type::Send : Type::Receive;
	record.Time = engine::Date::now();
	if (!is_send) record.ResponseTime = (engine::Loop::current().time().unscaled_now - SendTime) * 1000;
	if (is_detailed()) {
		record.MessageURL = BaseUrl;
		record.MessageStatus = NetworkMessage::NetworkMessageStatus::Sent;
		record.MessageSource = Source;
	}
	return record;
}

void QVServerCall::log_send() const
{
	NetworkMessage record = make_log_record(/*is_send=*/true);
	if (is_detailed()) {
		record.MessageJSON = masked_json(*Data);
		Value query = masked(*QueryParams);
		query.get_if<ValueMap>()->set(KEY_NONCE,
		                              (*QueryParams)[KEY_NONCE]); // a digest of the time, and no secret
		record.MessageQueryJSON = JSONUtility::encode_json_in_order(*query.get_if<ValueMap>()).value_or("");
		record.MessageEncrypted = m_encrypt_data;
	}
	write(record);
}

void QVServerCall::log_success(const ValueMap& reply, bool was_encrypted) const
{
	NetworkMessage record = make_log_record(/*is_send=*/false);
	record.MessageJSON = is_detailed() ? masked_json(reply) : R"({"success":true})";
	if (is_detailed()) record.MessageEncrypted = was_encrypted;
	write(record);
}

void QVServerCall::log_failure(const ValueMap& result) const
{
	NetworkMessage record = make_log_record(/*is_send=*/false);
	record.MessageJSON = masked_json(result);
	write(record);
}

} // namespace hadrix
