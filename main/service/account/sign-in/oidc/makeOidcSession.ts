import { Clock, Effect, Fiber } from "effect"
import { getLogger } from "../../../../base/telemetry/index.ts"
import type { SessionStore, TokenRotation } from "../session/SessionStore.ts"
import type { SessionExpiry } from "../session/trackSessionExpired.ts"
import { classifyOAuthErrorCode } from "./classifyOAuthErrorCode.ts"
import type { IssuedTokens, IssuerClient, IssuerFailure } from "./IssuerClient.ts"
import { decodeJwtClaims, decodeJwtPayload } from "./jwt.ts"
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

/** With these a request never left the machine, and so the issuer took nothing. */
const unsentErrors: ReadonlySet<unknown> = new Set([
  "net::ERR_ADDRESS_UNREACHABLE",
  "net::ERR_CERT_AUTHORITY_INVALID",
  "net::ERR_CONNECTION_REFUSED",
  "net::ERR_INTERNET_DISCONNECTED",
  "net::ERR_NAME_NOT_RESOLVED"
])

const logger = getLogger("desktop_auth")

/** The tokens of whoever signed in through an issuer, kept fresh. */
export const makeOidcSession = Effect.fnUntraced(function* (parts: OidcSessionParts) {
  const { client, store, gate, onExpiry } = parts
  const scope = yield* Effect.scope
  /** One object for each renewal and each session: an answer for any other comes too late. */
  let tokens: OidcTokens | null = null
  let revision = 0
  /** A second one with the same token would end the session at the issuer. */
  let renewal: { readonly old: OidcTokens; readonly fiber: Fiber.Fiber<void> } | null = null

  const remainingMs = (now: number): number =>
    tokens ? (decodeJwtClaims(tokens.idToken)?.exp ?? 0) * 1000 - now : 0

  const take = (next: OidcTokens): void => {
    store.markRotation(null)
    tokens = next
    revision++
  }

  /** Stored before anything uses them, so that the app may end at any moment. */
  const write = (next: OidcTokens) => store.setOidc(JSON.stringify(next))

  const takeRenewed = Effect.fnUntraced(function* (
    { idToken, refreshToken }: IssuedTokens,
    old: OidcTokens
  ) {
    if (tokens === old && !idToken) {
      yield* onExpiry({ reason: "id_token_unavailable" })
      return
    }
    if (tokens === old && idToken) {
      const next = { ...old, idToken, refreshToken: refreshToken ?? old.refreshToken }
      yield* write(next)
      if (tokens === old) {
        take(next)
        return
      }
    }
    // Its session has ended meanwhile, and nobody else may have it.
    if (refreshToken) yield* Effect.ignore(client.revoke(old, refreshToken))
  })

  /** `earlier` is a renewal whose answer was never seen: the issuer may have taken its token. */
  const explain = Effect.fnUntraced(function* (
    { cause }: IssuerFailure,
    earlier: TokenRotation | null,
    now: number
  ) {
    const { oauthError, status, netError } = warn(cause)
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
    } else if (status === undefined && !unsentErrors.has(netError)) {
      const lost = typeof netError === "string" ? netError : "unknown"
      store.markRotation({ since: earlier?.since ?? now, netError: lost })
    } else store.markRotation(earlier)
  })

  const renew = Effect.fnUntraced(function* (old: OidcTokens) {
    const { refreshToken } = old
    if (!refreshToken) {
      const isOver = remainingMs(yield* Clock.currentTimeMillis) <= 0
      if (isOver) yield* onExpiry({ reason: "id_token_unavailable" })
      return
    }
    const outcome = yield* gate.wait(old.issuer)
    if (outcome !== "allowed") {
      logger.info("The session is renewed later", { stage: "refresh_held", outcome })
      return
    }
    const isPrepared = yield* client.prepare(old).pipe(
      Effect.as(true),
      Effect.catch(({ cause }) => Effect.sync(() => !warn(cause)))
    )
    if (!isPrepared || tokens !== old) return
    const now = yield* Clock.currentTimeMillis
    const earlier = store.readRotation()
    store.markRotation(earlier ?? { since: now, netError: "unknown" })
    yield* client.refresh(old, refreshToken).pipe(
      Effect.flatMap((issued) => takeRenewed(issued, old)),
      Effect.catch((failure) => (tokens === old ? explain(failure, earlier, now) : Effect.void))
    )
  })

  /** Goes on when the request that wanted it is called off: its answer is needed all the same. */
  const shareRenewal = Effect.fnUntraced(function* (old: OidcTokens) {
    if (renewal?.old === old) return renewal.fiber
    const fiber = yield* renew(old).pipe(
      Effect.ensuring(
        Effect.sync(() => {
          if (renewal?.old === old) renewal = null
        })
      ),
      Effect.uninterruptible,
      Effect.forkIn(scope)
    )
    renewal = { old, fiber }
    return fiber
  })

  return {
    /** Somebody has signed in. */
    keep: (next: OidcTokens) => Effect.map(write(next), () => take(next)),

    restore: Effect.map(store.loadOidc, (stored) => {
      tokens = readOidcTokens(stored)
      return tokens !== null
    }),

    /** No request waits while the token is good for long enough. */
    resolveIdToken: Effect.fnUntraced(function* ({ minimumValidityMs }: IdTokenRequest) {
      if (!tokens) return null
      const remaining = remainingMs(yield* Clock.currentTimeMillis)
      // With tokens that live shortly, every request would renew them otherwise.
      const halfLife = lifeMs(tokens) / 2
      if (remaining < Math.min(halfLife, Math.max(minimumValidityMs, RENEW_AHEAD_MS))) {
        const fiber = yield* shareRenewal(tokens)
        if (remaining < Math.min(halfLife, minimumValidityMs)) yield* Fiber.join(fiber)
      }
      const isGood = remainingMs(yield* Clock.currentTimeMillis) > 0
      return tokens && isGood ? ({ idToken: tokens.idToken, revision } satisfies IdToken) : null
    }),

    /** Ends the session here at once. What it gives ends it at the issuer, too. */
    clear: Effect.sync(() => {
      const old = tokens
      tokens = null
      return old?.refreshToken ? client.revoke(old, old.refreshToken) : Effect.void
    })
  }
})

/** Of its id token, from when it was issued. */
function lifeMs({ idToken }: OidcTokens): number {
  const { iat, exp } = decodeJwtPayload(idToken) ?? {}
  return typeof iat === "number" && typeof exp === "number" ? (exp - iat) * 1000 : Infinity
}

function warn(cause: unknown) {
  const fields = oidcFailureCauseFields(cause)
  logger.warn("The session was not renewed", { stage: "refresh_failed", ...fields })
  return fields
}
