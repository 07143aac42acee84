import { Clock, Effect, FiberHandle, SubscriptionRef } from "effect"
import { getLogger } from "../../../../base/telemetry/index.ts"
import { oidcFailureCauseFields } from "../oidc/oidcFailureCauseFields.ts"
import type { OidcSignIn } from "../oidc/OidcSignIn.ts"
import {
  currentAttempt,
  type AuthModel,
  type DesktopAuthSession
} from "../state/DesktopAuthState.ts"
import { makePollLoop, type LoadFailure } from "./makePollLoop.ts"
import type { SessionStore, StoredMethod } from "./SessionStore.ts"
import { trackSessionExpired, type SessionExpiry } from "./trackSessionExpired.ts"

export interface SessionParts {
  readonly model: SubscriptionRef.SubscriptionRef<AuthModel>
  readonly store: SessionStore
  readonly oidc: OidcSignIn
  /** Asks the service for something that only the signed-in user gets. */
  readonly loadSettings: Effect.Effect<void, LoadFailure>
  /** Ends a session at the identity service. */
  readonly revoke: (token: string) => Effect.Effect<unknown, unknown>
  /** Drops what the app keeps of the account that was signed in. */
  readonly forgetAccount: Effect.Effect<void>
  readonly launchId: string | undefined
}

export type Reconciliation =
  | "ready"
  | "session_invalid"
  /** Another session came while this one was checked. */
  | "superseded"
  | "session_rejected"
  | "unavailable"

const REVOKE_TIMEOUT = "10 seconds"

const logger = getLogger("desktop_auth")
const storageLogger = getLogger("desktop_auth_storage")

/** The signed-in session, from the moment that there is a token for it. */
export const makeSessions = Effect.fnUntraced(function* (parts: SessionParts) {
  const { model, store, oidc, loadSettings, revoke, forgetAccount, launchId } = parts
  const polling = yield* FiberHandle.make()
  const scope = yield* Effect.scope
  let lastVersion = 0

  const current = (): DesktopAuthSession | null => SubscriptionRef.getUnsafe(model).session
  const change = (part: Partial<AuthModel>) =>
    SubscriptionRef.update(model, (now) => ({ ...now, ...part }))

  const installSession = Effect.fnUntraced(function* (method: StoredMethod, token: string) {
    const session: DesktopAuthSession = { version: ++lastVersion, method, token }
    yield* change({
      session,
      state: { type: "Ready" },
      attemptState: { status: "idle" },
      sessionEnd: null
    })
    yield* FiberHandle.run(polling, poll(session, loadSettings))
    return session
  })

  const endSession = (sessionEnd: AuthModel["sessionEnd"]) =>
    change({
      session: null,
      state: { type: "SignInRequired" },
      attemptState: { status: "idle" },
      organizationChoice: { isSwitching: false, organizations: null },
      sessionEnd
    })

  /** The account stays the same for all the app knows: what it kept of it waits for its return. */
  const expire = Effect.fnUntraced(function* (
    version: number,
    trigger: string,
    expiry: SessionExpiry
  ) {
    const session = current()
    if (session?.version !== version) return
    trackSessionExpired(launchId, trigger, expiry, oidcFailureCauseFields)
    logger.warn("The session has ended", {
      stage: "session_expired",
      trigger,
      reason: expiry.reason
    })
    store.clearOrySecret()
    if (session.method === "oidc") {
      store.clearOidcPersistence()
      yield* oidc.clear
    }
    yield* endSession(expiry.lostRotation ? "lost" : "expired")
    // A run that began signed in has not needed to know how people sign in.
    yield* Effect.forkIn(oidc.askServer, scope)
    yield* FiberHandle.clear(polling)
  })
  const poll = makePollLoop((version) =>
    // On its own, since it ends the poll that it comes from.
    Effect.asVoid(Effect.forkIn(expire(version, "settings_poll", { reason: "refused" }), scope))
  )

  /** Nobody waits for it: this machine has forgotten the token whatever the service says. */
  const tellService = (revoking: Effect.Effect<unknown, unknown>) =>
    revoking.pipe(
      Effect.timeout(REVOKE_TIMEOUT),
      Effect.catchCause(() =>
        Effect.sync(() => logger.warn("The service was not told", { stage: "logout_failed" }))
      ),
      Effect.forkIn(scope)
    )

  return {
    current,

    expireCurrent: (trigger: string, expiry: SessionExpiry) =>
      Effect.suspend(() => {
        const session = current()
        return session ? expire(session.version, trigger, expiry) : Effect.void
      }),

    /** Takes up what the last run left. */
    restore: Effect.gen(function* () {
      if (store.hasPendingLogout()) store.clear()
      if (store.loadMethod() === "oidc") {
        if (yield* oidc.restore) yield* installSession("oidc", "")
      } else {
        const token = yield* store.load
        if (token) yield* installSession("ory", token)
      }
      const sessionEnd = store.hasFailed ? "locked" : null
      if (!current()) yield* change({ state: { type: "SignInRequired" }, sessionEnd })
    }),

    /** The attempt's token has come. One for an attempt that was replaced does nothing. */
    complete: (attemptId: string, token: string) =>
      Effect.gen(function* () {
        const attempt = currentAttempt(SubscriptionRef.getUnsafe(model))
        if (attempt?.id !== attemptId) return
        const durationMs = (yield* Clock.currentTimeMillis) - attempt.startedAt
        if (!store.setMethod("ory")) {
          storageLogger.warn("The way of signing in was not stored", { operation: "set_method" })
        }
        const storage = yield* store.set(token)
        yield* forgetAccount
        yield* installSession("ory", token)
        const fields = { stage: "token_stored", attemptId, durationMs, token_storage: storage }
        if (storage === "persistent") logger.info("Signed in", fields)
        else logger.warn("Signed in until the app ends", fields)
      }).pipe(Effect.uninterruptible),

    /** The issuer's tokens are stored already. */
    completeOidc: Effect.gen(function* () {
      yield* forgetAccount
      yield* installSession("oidc", "")
      logger.info("Signed in", { stage: "oidc_established" })
    }).pipe(Effect.uninterruptible),

    signOut: Effect.gen(function* () {
      const session = current()
      if (!session) return
      store.markLogout()
      yield* endSession(null)
      const revoking = session.method === "oidc" ? yield* oidc.clear : revoke(session.token)
      // Before anything that takes time: from here on somebody else may sign in.
      store.clear()
      yield* FiberHandle.clear(polling)
      yield* forgetAccount
      yield* tellService(revoking)
      logger.info("Signed out", { stage: "signed_out" })
    }).pipe(Effect.uninterruptible),

    reconcileSession: Effect.gen(function* () {
      const session = current()
      if (!session) return "session_invalid"
      const answer: Reconciliation = yield* loadSettings.pipe(
        Effect.as("ready" as const),
        Effect.catchTags({
          SessionExpired: () => Effect.succeed("session_invalid" as const),
          SettingsUnavailable: () => Effect.succeed("unavailable" as const),
          OrganizationUnreachable: () => Effect.succeed("session_rejected" as const),
          SessionRefused: () => Effect.succeed("session_rejected" as const)
        })
      )
      if (current()?.version !== session.version) return "superseded"
      if (answer === "session_invalid") {
        yield* expire(session.version, "reconcile", { reason: "refused" })
      }
      return answer
    }),

    /** Before the first sign-in through an issuer: gives up what another way of signing in has left. */
    selectOidcMethod: Effect.gen(function* () {
      const wasLogoutPending = store.hasPendingLogout()
      if (wasLogoutPending) store.clear()
      const hasOidcSession = !wasLogoutPending && oidc.hasStoredCredentials()
      const token = hasOidcSession ? null : yield* store.load
      if (token) {
        yield* tellService(revoke(token))
        logger.info("Signing in goes another way", {
          stage: "method_migrated",
          from: "ory",
          to: "oidc"
        })
      }
      store.clearOrySecret()
      if (!hasOidcSession) store.clearOidcPersistence()
    })
  }
})
