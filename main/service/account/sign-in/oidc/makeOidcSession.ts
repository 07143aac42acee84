import { Clock, Effect, Fiber } from "effect"
import { getLogger } from "../../../../base/telemetry/index.ts"
import type { SessionStore, TokenRotation } from "../session/SessionStore.ts"
import type { SessionExpiry } from "../session/trackSessionExpired.ts"
import { classifyOAuthErrorCode } from "./classifyOAuthErrorCode.ts"
import type { IssuedTokens, IssuerClient, IssuerFailure } from "./IssuerClient.ts"
import { decodeJwtClaims } from "./jwt.ts"
import { oidcFailureCauseFields } from "./oidcFailureCauseFields.ts"
import type { IdToken, IdTokenRequest } from "./OidcSignIn.ts"
import { readOidcTokens, type OidcTokens } from "./OidcTokens.ts"
import type { RefreshGate } from "./RefreshGate.ts"

export interface OidcSessionParts {
  readonly client: IssuerClient
  readonly store: SessionStore
  readonly gate: RefreshGate
  /** The user has to sign in again. */
  readonly onExpiry: (expiry: SessionExpiry) => Effect.Effect<void>
}

/** So long before its end a token is renewed, while requests still go out with it. */
const RENEW_AHEAD_MS = 2 * 60 * 1000

const logger = getLogger("desktop_auth")

/** The tokens of whoever signed in through an issuer, kept fresh. */
export const makeOidcSession = Effect.fnUntraced(function* (parts: OidcSessionParts) {
  const { client, store, gate, onExpiry } = parts
  const scope = yield* Effect.scope
  let tokens: OidcTokens | null = null
  let revision = 0
  /** A second one with the same token would end the session at the issuer. */
  let renewal: Fiber.Fiber<void> | null = null

  const remainingMs = (now: number): number =>
    tokens ? (decodeJwtClaims(tokens.idToken)?.exp ?? 0) * 1000 - now : 0

  /** Stored before anything uses them, so that the app may end at any moment. */
  const keep = Effect.fnUntraced(function* (next: OidcTokens) {
    yield* store.setOidc(JSON.stringify(next))
    store.markRotation(null)
    tokens = next
    revision++
  })

  const takeRenewed = ({ idToken, refreshToken }: IssuedTokens, old: OidcTokens) =>
    idToken
      ? keep({ ...old, idToken, refreshToken: refreshToken ?? old.refreshToken })
      : onExpiry({ reason: "id_token_unavailable" })

  /** `earlier` is a renewal whose answer was never seen: the issuer may have taken its token. */
  const explain = Effect.fnUntraced(function* (
    { cause }: IssuerFailure,
    earlier: TokenRotation | null,
    now: number
  ) {
    const fields = oidcFailureCauseFields(cause)
    const { oauthError, status, netError } = fields
    logger.warn("The session was not renewed", { stage: "refresh_failed", ...fields })
    const errorClass = classifyOAuthErrorCode(
      typeof oauthError === "string" ? oauthError : undefined,
      typeof status === "number" ? status : undefined
    )
    if (errorClass === "terminal_grant") {
      const lostRotation = earlier && {
        elapsedMs: now - earlier.since,
        netError: earlier.netError
      }
      yield* onExpiry({ reason: "refresh_refused", cause, ...(lostRotation && { lostRotation }) })
    } else if (status === undefined) {
      const lost = typeof netError === "string" ? netError : "unknown"
      store.markRotation({ since: earlier?.since ?? now, netError: lost })
    } else store.markRotation(earlier)
  })

  const renew = Effect.gen(function* () {
    const old = tokens
    if (!old) return
    if (!old.refreshToken) {
      const isOver = remainingMs(yield* Clock.currentTimeMillis) <= 0
      if (isOver) yield* onExpiry({ reason: "id_token_unavailable" })
      return
    }
    const outcome = yield* gate.wait(old.issuer)
    if (outcome !== "allowed") {
      logger.info("The session is renewed later", { stage: "refresh_held", outcome })
      return
    }
    const now = yield* Clock.currentTimeMillis
    const earlier = store.readRotation()
    yield* client.prepare(old).pipe(
      Effect.andThen(
        Effect.sync(() => store.markRotation(earlier ?? { since: now, netError: "unknown" }))
      ),
      Effect.andThen(client.refresh(old, old.refreshToken)),
      Effect.flatMap((issued) => takeRenewed(issued, old)),
      Effect.catch((failure) => explain(failure, earlier, now))
    )
  })

  /** Goes on when the request that wanted it is called off: its answer is needed all the same. */
  const shareRenewal = Effect.suspend(() => {
    if (renewal) return Effect.succeed(renewal)
    return renew.pipe(
      Effect.ensuring(
        Effect.sync(() => {
          renewal = null
        })
      ),
      Effect.uninterruptible,
      Effect.forkIn(scope),
      Effect.tap((fiber) =>
        Effect.sync(() => {
          renewal = fiber
        })
      )
    )
  })

  return {
    keep,

    restore: Effect.map(store.loadOidc, (stored) => {
      tokens = readOidcTokens(stored)
      return tokens !== null
    }),

    /** No request waits while the token is good for long enough. */
    resolveIdToken: Effect.fnUntraced(function* ({ minimumValidityMs }: IdTokenRequest) {
      const remaining = remainingMs(yield* Clock.currentTimeMillis)
      if (remaining < Math.max(minimumValidityMs, RENEW_AHEAD_MS)) {
        const fiber = yield* shareRenewal
        if (remaining < minimumValidityMs) yield* Fiber.join(fiber)
      }
      const isGood = remainingMs(yield* Clock.currentTimeMillis) > 0
      return tokens && isGood ? ({ idToken: tokens.idToken, revision } satisfies IdToken) : null
    }),

    /** Ends the session here at once, and at the issuer if that answers. */
    clear: Effect.suspend(() => {
      const old = tokens
      tokens = null
      return old?.refreshToken ? client.revoke(old, old.refreshToken) : Effect.void
    })
  }
})
