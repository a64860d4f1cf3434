// The result codes of all server calls and of the services built on them.
#pragma once

#include "engine/values/enum.h"

namespace hadrix {

// Usually written as QVServerCall::ErrorCode. Codes below 60000 come from the server, the "Client" codes from
// relays and services, and those from 80001 on from the call itself. A failed transfer reports its HTTP
// status in the same field.
ENUM(ServerErrorCode, None = 0, ServerError, ServerMissingNonce, ServerMissingKey, ServerMissingAppId,
     ServerInvalidJson, ServerInvalidKey, ServerInvalidNonce, ServerInvalidAppId, ServerMissingDeviceId,
     ServerDatabaseError, ServerMissingData, ServerInvalidData, ServerNotAllowed, ServerUserExists,
     ServerUserDoesntExist, ServerTokenExpired, ServerTokenInvalid, ServerIdAlreadyAssociated,
     ServerLastRemainingAccount, ServerMultipleQuorvaneAccounts, ServerProfaneDisplayName = 24,
     ServerInternalSystemError = 26, ServerDocuSignError, ServerInvalidHash, ServerFailedToDecrypt,
     ServerUnknownError = 100, ServerUsedEntry = 1001, ServerMaxedEntries, ServerExpiredEntry,
     ServerExpiredSweepstake, ServerAccountMergeConflict, ServerW9Missing, ServerW9AlreadySent,
     ServerUpdateRequired, ServerSystemDisabled = 2000, ServerSystemInaccessible, ServerAcknowledgeFailed,
     ClientMissingAppId = 60001, ClientInvalidKey, ClientMissingDeviceId, ClientMissingData,
     ClientInvalidData, ClientNotAllowed, ClientUserExists, ClientUserDoesntExist, ClientTokenExpired,
     ClientTokenInvalid, ClientSystemBusy, ClientInvalidCall, ClientUnknownError = 60100,
     ClientSocialLoginFailed, ClientNotConnected = 61001, ClientInvalidOperation = 61004, ClientInvalidUser,
     ClientInvalidFilterTag, ClientSystemDisabled, ClientAcknowledgeFailed, ClientTimedOut,
     InvalidSessionToken = 80001, CallFailed, EmptyResponse, DataMissing, DecryptionVersionMismatch,
     DecryptionFailed, DataParseFailed, MissingErrorCode, ErrorParseFailed, UnknownServerError,
     DataKeyMissing, HashKeyMissing, TypeMismatch, KeyMismatch, UnknownError = 80100)

} // namespace hadrix
