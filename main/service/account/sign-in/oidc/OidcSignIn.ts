import type { Effect } from "effect"
import type { OidcView } from "#shared/desktop/account/index.ts"

export interface IdTokenRequest {
  /** The token has to be good for so long still. */
  readonly minimumValidityMs: number
}

export interface IdToken {
  readonly idToken: string
  /** Another number for each token. */
  readonly revision: number
}

/** Signing in through the issuer that the server has chosen. */
export interface OidcSignIn {
  /** Null until the server has said it. */
  readonly isEnabled: () => boolean | null
  readonly getSnapshot: () => OidcView
  /** Asks the server how people sign in, unless it has said so. */
  readonly askServer: Effect.Effect<void>
  /** Lets the user sign in with the browser. True when somebody has, and the tokens are stored. */
  readonly authenticate: (source: string) => Effect.Effect<boolean>
  readonly hasStoredCredentials: () => boolean
  /** Takes up the stored session. False when there is none that can be read. */
  readonly restore: Effect.Effect<boolean>
  /** Null when no token can be got now. */
  readonly resolveIdToken: (request: IdTokenRequest) => Effect.Effect<IdToken | null>
  /** Ends the session here at once. What it gives ends it at the issuer, too. */
  readonly clear: Effect.Effect<Effect.Effect<void, unknown>>
}
