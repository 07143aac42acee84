/*
 * Runs a sign-in through the server's issuer and keeps what pages see of it. One model holds the
 * server's settings and the current view; each step of an attempt replaces the view, and changes
 * streams the model to whoever listens. askServer has to fill in the settings first, since
 * authenticate returns false without them. An attempt ends in a word such as "timed_out", which is
 * then turned into a view. Tokens go to the session made here, which also answers restore,
 * resolveIdToken and clear.
 */
import { Clock, Effect, Option, SubscriptionRef } from "effect"
import { randomBytes } from "node:crypto"
import type { OidcView } from "#shared/desktop/account/index.ts"
import { getLogger } from "../../../../base/telemetry/index.ts"
import type { ServerOidcSettings } from "../../server/signInScope.ts"
import type { SessionStore } from "../session/SessionStore.ts"
import type { SessionExpiry } from "../session/trackSessionExpired.ts"
import type { IssuerClient } from "./IssuerClient.ts"
import { makeOidcSession } from "./makeOidcSession.ts"
import { oidcFailureCauseFields } from "./oidcFailureCauseFields.ts"
import type { OidcSignIn } from "./OidcSignIn.ts"
import type { RefreshGate } from "./RefreshGate.ts"
import { waitForCallback } from "./waitForCallback.ts"

export interface OidcParts {
  readonly client: IssuerClient
  readonly store: SessionStore
  readonly gate: RefreshGate
  /** None when the server did not answer; null when people have their accounts with the service. */
  readonly readSettings: Effect.Effect<Option.Option<ServerOidcSettings | null>>
  readonly openBrowser: (url: string) => Effect.Effect<boolean>
  readonly onExpiry: (expiry: SessionExpiry) => Effect.Effect<void>
}

/** What the machine knows of the server, and what pages see. */
interface OidcModel {
  /**
   * Undefined while no answer is known, null when the server has answered that it uses no issuer.
   */
  readonly settings: ServerOidcSettings | null | undefined
  /**
   * Tells "not asked yet" from "asked without an answer", as the settings are undefined in both
   * cases.
   */
  readonly hasAsked: boolean
  readonly view: OidcView
}

const SIGN_IN_LIFESPAN_MS = 10 * 60 * 1000

const logger = getLogger("desktop_auth")

export const makeOidcSignIn = Effect.fnUntraced(function* (parts: OidcParts) {
  const { client, store, gate, readSettings, openBrowser, onExpiry } = parts
  const model = yield* SubscriptionRef.make<OidcModel>({
    settings: undefined,
    hasAsked: false,
    view: { status: "dormant" }
  })
  const session = yield* makeOidcSession({ client, store, gate, onExpiry })
  const read = () => SubscriptionRef.getUnsafe(model)
  // Only the view is replaced, so an attempt that moves on never loses the settings.
  const show = (view: OidcView) => SubscriptionRef.update(model, (now) => ({ ...now, view }))

  const signInWithBrowser = Effect.fnUntraced(function* (settings: ServerOidcSettings) {
    const state = yield* client.newState()
    // The callback comes before the authorization because its redirect URL is part of the address
    // that the browser opens. The same state goes to both, tying what arrives to this attempt.
    const callback = yield* waitForCallback(state)
    const { url, finish } = yield* client.authorize(settings, state, callback.redirectURL)
    // The time that pages get is fixed before the browser opens, whereas the timeout below starts
    // afterwards. With a clock at 1_000_000 they are told 1_600_000, and the wait itself ends no
    // earlier.
    const expiresAt = (yield* Clock.currentTimeMillis) + SIGN_IN_LIFESPAN_MS
    // Pages know the attempt by another name than the issuer does.
    const attemptId = randomBytes(32).toString("base64url")
    yield* show({ status: "browser", attemptId, expiresAt })
    if (!(yield* openBrowser(url))) return "no_browser"
    const arrived = yield* Effect.timeoutOption(callback.arrived, SIGN_IN_LIFESPAN_MS)
    if (Option.isNone(arrived)) return "timed_out"
    yield* show({ status: "checking" })
    const { idToken, refreshToken } = yield* finish(arrived.value)
    // An issuer may answer without an id token, and then nothing is stored and the earlier session
    // stays as it was.
    if (!idToken) return "login_failed"
    store.setMethod("oidc")
    // The settings go in with the tokens, since a later refresh or revocation needs the issuer and
    // the client id. Success is returned only after the session has written them.
    yield* session.keep({ ...settings, idToken, refreshToken })
    return "signed_in"
  }, Effect.scoped)

  const oidc: OidcSignIn = {
    isEnabled() {
      const { settings, hasAsked } = read()
      // Null before the question; afterwards a missing answer and a null one both give false, and
      // settings give true.
      return settings === undefined && !hasAsked ? null : Boolean(settings)
    },
    getSnapshot: () => read().view,

    askServer: Effect.gen(function* () {
      // Looks at the settings and not at hasAsked, so a question that got no answer is put again
      // by the next call, while a null answer is final.
      if (read().settings !== undefined) return
      const answer = yield* readSettings
      // Without an answer the service's own forms say that it is out of reach; the next start asks again.
      yield* SubscriptionRef.update(model, (now) => ({
        ...now,
        settings: Option.getOrUndefined(answer),
        hasAsked: true
      }))
    }),

    authenticate: Effect.fnUntraced(function* (source) {
      const { settings } = read()
      if (!settings) return false
      logger.info("Signing in with the browser", { stage: "oidc_started", source })
      yield* show({ status: "checking" })
      const end = yield* signInWithBrowser(settings).pipe(
        Effect.catch((failure) => {
          // A tagged failure wraps what was really thrown, and the fields are read from that; a
          // failure without a cause is read itself.
          const cause: unknown = (failure as { readonly cause?: unknown }).cause ?? failure
          const fields = oidcFailureCauseFields(cause)
          logger.warn("Signing in with the browser failed", { stage: "oidc_failed", ...fields })
          // A user who declines at the issuer has not met an error, so this comes before the other
          // cases and leads back to the dormant view.
          if (fields["oauthError"] === "access_denied") return Effect.succeed("cancelled" as const)
          const isOffline = fields["netError"] !== undefined
          return Effect.succeed(isOffline ? ("offline" as const) : ("login_failed" as const))
        }),
        Effect.onInterrupt(() => show({ status: "dormant" }))
      )
      // The ends not named here, "no_browser", "offline" and "login_failed", become the reason of
      // the failed view, so a new end needs either its own branch or a place among those reasons.
      if (end === "signed_in") yield* show({ status: "ready" })
      else if (end === "cancelled") yield* show({ status: "dormant" })
      else if (end === "timed_out") yield* show({ status: "timed_out" })
      else yield* show({ status: "failed", reason: end })
      return end === "signed_in"
    }),

    hasStoredCredentials: store.hasOidcSession,
    restore: session.restore,
    resolveIdToken: session.resolveIdToken,
    clear: Effect.andThen(show({ status: "dormant" }), session.clear)
  }
  return { oidc, changes: SubscriptionRef.changes(model) }
})
