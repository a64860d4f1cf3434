/*
 * Turns the map of a received app request into a record and describes it as text. The sender is
 * resolved through QVFacebookManager, which starts its watch for requests once the friends are
 * loaded.
 */
#include "framework/social/facebook/qv_facebook_request.h"

#include "engine/values/format.h"
#include "framework/runtime/text/mini_json_extensions.h"
#include "framework/social/facebook/qv_facebook_manager.h"

namespace hadrix {

using engine::Value;
using engine::ValueMap;

void QVFacebookRequest::load_request(const ValueMap* request)
{
	if (!request) return;
	const Value fields = *request;
	// A missing field, or one that is not a string, becomes an empty string.
	Message = fields["message"].get_or(std::string());
	RequestId = fields["id"].get_or(std::string());

	const auto* const sender = fields["from"].get_if<ValueMap>();
	// Without a sender id, FriendUID and Friend stay as they were, which is empty on a new record.
	if (sender && sender->contains("id")) {
		FriendUID = fields["from"]["id"].get_or(std::string());
		// A sender who is a loaded friend shares the manager's record. Others get one of their
		// own, or null while nobody is logged in.
		Friend = QVFacebookManager::get_friend(FriendUID);
		if (!Friend) Friend = QVFacebookManager::create_friend(sender);
	}

	const auto* const json = fields["data"].get_if<std::string>();
	// The attached data is JSON inside a string. If it is missing or does not parse, Data is empty
	// and the type below falls back to the default.
	Data = json ? MiniJsonExtensions::dictionary_from_json(*json).value_or(ValueMap()) : ValueMap();
	const Value* const type = Data.find(QVFacebookManager::APP_REQUEST_TYPE_KEY);
	RequestType = type ? type->text() : QVFacebookManager::DEFAULT_APP_REQUEST_TYPE;
}

std::string QVFacebookRequest::ToString() const
{
	std::string text = engine::format(
	    "[QVFacebookRequest: FriendUID={0}, Friend={1}, RequestId={2}, RequestType={3}, Message={4}",
	    FriendUID, Friend ? Friend->ToString() : "", RequestId, RequestType, Message);
	if (!Data.empty()) {
		text += " Data={";
		for (const auto& [key, value] : Data) text += key + ":" + value.text() + ",";
		// Every entry ends in a comma, and the last one becomes the closing brace: "{a:1,b:2,"
		// turns into "{a:1,b:2}". An empty map has no such comma, hence the check above.
		text.back() = '}';
	}
	return text + "]";
}

} // namespace hadrix
