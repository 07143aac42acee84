import { Data } from "effect"

/** An answer of the identity service lacks a piece that the sign-in cannot go on without. */
export class AuthInvariantError extends Data.TaggedError("AuthInvariantError")<{
  readonly code:
    | "missing_exchange_code"
    | "missing_identifier"
    | "missing_provider_redirect"
    | "missing_session_token"
    | "missing_two_factor_token"
    | "provider_not_available"
}> {}
