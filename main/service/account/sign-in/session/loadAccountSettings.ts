/*
 * Runs one query, drops its answer and keeps only whether it succeeded, with a failure sorted into
 * the kinds that tell the poll loop to retry, stop or end the session.
 */
import { Effect } from "effect"
import { ApiSessionExpired, type ApiError } from "../../service-client/ApiError.ts"
import type { ProcedureCalls } from "../../service-client/callProcedures.ts"
import {
  OrganizationUnreachable,
  SessionExpired,
  SessionRefused,
  SettingsUnavailable,
  type LoadFailure
} from "./makePollLoop.ts"

/** Asks for what only a signed-in user gets, to learn whether the session still holds. */
export const loadAccountSettings = ({ query }: ProcedureCalls): Effect.Effect<void, LoadFailure> =>
  query("settings.get", undefined).pipe(Effect.asVoid, Effect.mapError(toLoadFailure))

function toLoadFailure(error: ApiError): LoadFailure {
  if (error instanceof ApiSessionExpired) return new SessionExpired()
  if (error.status === 421) return new OrganizationUnreachable()
  if (error.status === 403) return new SessionRefused()
  // Anything unrecognised, say a 500, is no verdict on the session, so polling goes on.
  return new SettingsUnavailable()
}
