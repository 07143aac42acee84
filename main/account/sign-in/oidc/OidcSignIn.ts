import type { OidcView } from "#shared/account/index.ts"
import { Effect } from "effect"
import type { SessionExpiry } from "../session/trackSessionExpired.ts"

export interface IdTokenRequest {
  /** The token has to be good for so long still. */
  readonly minimumValidityMs: number
}

export interface IdToken {
  readonly idToken: string
  /** Another number for each token. */
  readonly revision: number
}

export type OidcSignInResult =
  | { readonly type: "signed_in" }
  /** The view says why. */
  | { readonly type: "ended" }

/** Signing in through the issuer of the server's own choice. */
export interface OidcSignIn {
  /** Null until the server has said it. */
  readonly isEnabled: () => boolean | null
  readonly getSnapshot: () => OidcView
  /** Lets the user sign in with the browser, and keeps what comes of it. */
  readonly authenticate: (source: string) => Effect.Effect<OidcSignInResult>
  readonly hasStoredCredentials: () => boolean
  /** Takes up the stored session. False when there is none that can be read. */
  readonly restore: Effect.Effect<boolean>
  /** Null when the user has to sign in again, or when there is no network to ask for a token. */
  readonly resolveIdToken: (request: IdTokenRequest) => Effect.Effect<IdToken | null>
  /** Ends the session at the issuer too, if that answers. */
  readonly clear: Effect.Effect<void>
}

/** What the sign-in around it does for the issuer's part. */
export interface OidcHost {
  /** The view or the server's answer has changed. */
  readonly onChange: () => void
  readonly onExpiry: (expiry: SessionExpiry) => Effect.Effect<void>
}

export const noOidcSignIn: OidcSignIn = {
  isEnabled: () => false,
  getSnapshot: () => ({ status: "dormant" }),
  authenticate: () => Effect.succeed({ type: "ended" }),
  hasStoredCredentials: () => false,
  restore: Effect.succeed(false),
  resolveIdToken: () => Effect.succeed(null),
  clear: Effect.void
}
