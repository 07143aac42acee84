/*
 * Joins the stored session, the identity service's forms and the OIDC sign-in in the browser into
 * one service that takes commands and gives out snapshots. `send` checks a command against the
 * present snapshot and passes it to `sessions`, `identity` or `start`. Both ways of signing in end
 * in `sessions`, which shares `model` with the forms, and `snapshot` combines that model with the
 * state of OIDC and the store. A kept session is restored in the background, and snapshots begin
 * only when that is over.
 */
import {
  Context,
  Deferred,
  Effect,
  FiberHandle,
  Layer,
  Stream,
  SubscriptionRef,
  Scope
} from "effect"
import type { App } from "#desktop-shell"
import {
  isFormSubmissionCommand,
  type AccountIdentity,
  type AuthCommand,
  type AuthSnapshot,
  type KeyRingState
} from "#shared/desktop/account/index.ts"
import { parseWebUrl } from "#shared/desktop/links/index.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import { getResolvedDesktopConfig } from "../getResolvedDesktopConfig.ts"
import { ServiceClient } from "../service-client/ServiceClient.ts"
import { oidcFetch } from "../web-session/oidcCookies.ts"
import { buildExchangeCallbackURL } from "./identity-flows/buildExchangeCallbackURL.ts"
import { loadIdentitySignIn } from "./identity-flows/loadIdentitySignIn.ts"
import { IssuerClient } from "./oidc/IssuerClient.ts"
import { makeOidcSignIn } from "./oidc/makeOidcSignIn.ts"
import { makeRefreshGate } from "./oidc/makeRefreshGate.ts"
import { readOidcSettings } from "./oidc/readOidcSettings.ts"
import { runAuth } from "./runningAuth.ts"
import { loadAccountSettings } from "./session/loadAccountSettings.ts"
import { makeAccountChanges } from "./session/makeAccountChanges.ts"
import { makeOrganizationChoice } from "./session/makeOrganizationChoice.ts"
import { makeSessions } from "./session/makeSessions.ts"
import { SessionStore, type KeptValues } from "./session/SessionStore.ts"
import { dormant, type DesktopAuthSession } from "./state/DesktopAuthState.ts"
import { isCommandAllowed } from "./state/isCommandAllowed.ts"
import { toSnapshot } from "./state/toSnapshot.ts"

export interface AuthOptions {
  readonly app: App
  readonly settings: KeptValues
  /** Of the links that lead back into this app. */
  readonly activeScheme: string
  readonly launchId?: string
}

/** Who is signed in to the app, and how somebody comes to be. */
export class AuthService extends Context.Service<
  AuthService,
  {
    /**
     * A command that does not fit the present state is logged and dropped, not failed. For a
     * sign-in in the browser this returns while the browser is still open; the outcome shows in
     * `snapshots`.
     */
    readonly send: (command: AuthCommand) => Effect.Effect<void>
    /** Begins when it is known whether somebody is signed in. */
    readonly snapshots: Stream.Stream<AuthSnapshot>
    readonly keyRing: Stream.Stream<KeyRingState>
    /**
     * Reads the present moment without waiting for the restore, so early on null can also mean
     * that it is not known yet.
     */
    readonly getSessionUnsafe: () => DesktopAuthSession | null
    /** The pages show another account. */
    readonly accountChanged: (identity: AccountIdentity) => Effect.Effect<void>
    readonly accountChanges: Stream.Stream<AccountIdentity>
    /** Puts the account's organizations into the snapshot. */
    readonly chooseOrganization: Effect.Effect<void>
    readonly selectOrganization: (organizationId: string) => Effect.Effect<void>
    /** Runs before somebody else can be signed in, for as long as the caller lives. */
    readonly forgetWith: (forget: Effect.Effect<void>) => Effect.Effect<void, never, Scope.Scope>
  }
>()("account/AuthService") {
  static readonly layer = (options: AuthOptions) => Layer.effect(AuthService, makeAuth(options))
}

const logger = getLogger("desktop_auth")

const makeAuth = Effect.fnUntraced(function* (options: AuthOptions) {
  const { app, settings, activeScheme, launchId } = options
  const service = yield* ServiceClient
  const model = yield* SubscriptionRef.make(dormant)
  // Completed once, when the restore is over, however it ended. Both the snapshots and `runAuth`
  // wait for it.
  const isRestored = yield* Deferred.make<void>()
  // Run one after another in the order of registration, so a slow entry holds up those behind it.
  const forgetting = new Set<{ readonly forget: Effect.Effect<void> }>()
  const store = new SessionStore(settings, app.secrets)
  const loadSettings = loadAccountSettings(service)
  const openBrowser = (url: string) => openWebPage(app, url)

  const issuerFetch = oidcFetch(app.session)
  const { oidc, changes: oidcChanges } = yield* makeOidcSignIn({
    client: new IssuerClient(issuerFetch),
    store,
    gate: yield* makeRefreshGate(app, issuerFetch),
    readSettings: readOidcSettings((url, init) =>
      app.session.fetch(url, { ...init, credentials: "omit" })
    ),
    openBrowser,
    // `sessions` is declared further down and is read only when an expiry is reported.
    // `makeOidcSignIn` must therefore report none while it is still being built.
    onExpiry: (expiry): Effect.Effect<void> =>
      Effect.suspend(() => sessions.expireCurrent("token_refresh", expiry))
  })
  const sessions = yield* makeSessions({
    model,
    store,
    oidc,
    loadSettings,
    // Needs `identity`, which is declared below, and loads it if nothing in this run has used it
    // yet.
    revoke: (token): Effect.Effect<unknown, unknown> =>
      Effect.suspend(() => Effect.flatMap(identity, ({ signOut }) => signOut(token))),
    forgetAccount: Effect.suspend(() =>
      Effect.forEach(forgetting, ({ forget }) => forget, { discard: true })
    ),
    launchId
  })
  // Loaded at the first use and then shared. The service's own scope is provided, as the flows
  // would otherwise end with the caller who happened to come first. Uninterruptible, because
  // `cached` keeps whatever the first run ends with: a caller interrupted during the load would
  // leave that interruption to everyone after it.
  const identity = yield* loadIdentitySignIn({
    model,
    fetch: (url, init) => app.session.fetch(url, init),
    callbackURL: (attemptId) =>
      buildExchangeCallbackURL(
        { ...getResolvedDesktopConfig(), activeScheme },
        app.appearance.locale,
        attemptId
      ),
    openBrowser,
    complete: sessions.complete
  }).pipe(Scope.provide(yield* Effect.scope), Effect.uninterruptible, Effect.cached)
  // Holds one fiber at most: starting again interrupts the browser sign-in that was waiting, and
  // closing the service's scope ends the last one.
  const issuerAttempt = yield* FiberHandle.make()
  /** The user is in the browser still. A link back brings the window by itself. */
  const comeForward = Effect.sync(() => app.windows[0]?.focus())

  // Put together anew at each call, since only a part of it lives in `model`.
  const snapshot = () =>
    toSnapshot(SubscriptionRef.getUnsafe(model), {
      isEnabled: oidc.isEnabled(),
      authStorageFailure: store.hasFailed,
      view: oidc.getSnapshot()
    })

  // Counts the starts still under way, whose attempt may not show in the snapshot yet. A flag
  // would not do, since starts without `isFirst` can overlap: with two running, the end of one
  // leaves 1, and a first start is still turned away.
  let starting = 0
  const start = Effect.fnUntraced(function* (method: "login" | "register", source: string) {
    // Has to be read before `askServer`, whose answer can change the method. If that answer turns
    // OIDC on just now, this start opens nothing and the next one opens the browser.
    const wasKnown = snapshot().method === "oidc"
    yield* oidc.askServer
    if (!oidc.isEnabled()) yield* (yield* identity).start(method)
    // Who has just learned that the browser will open gets to press the button for it.
    else if (wasKnown) {
      yield* sessions.selectOidcMethod
      // Runs in a fiber of its own, so `send` does not wait for the user to finish in the browser.
      // If the sign-in comes to nothing, the session is left as it is.
      yield* FiberHandle.run(
        issuerAttempt,
        Effect.flatMap(oidc.authenticate(source), (isSignedIn) =>
          isSignedIn ? Effect.andThen(sessions.completeOidc, comeForward) : Effect.void
        )
      )
    }
  })

  yield* runAuth({
    getSessionUnsafe: sessions.current,
    isRestored: Deferred.await(isRestored),
    resolveOidcIdToken: oidc.resolveIdToken,
    reconcileSession: sessions.reconcileSession,
    handleCallback: (url) => Effect.flatMap(identity, ({ handleCallback }) => handleCallback(url))
  })
  // `ensuring` completes `isRestored` even after a failed restore; otherwise snapshots would never
  // begin. It also comes before `askServer`, so a slow server does not hold them up. The server is
  // asked only when nobody is signed in.
  yield* sessions.restore.pipe(
    Effect.ensuring(Deferred.succeed(isRestored, undefined)),
    Effect.andThen(Effect.suspend(() => (sessions.current() ? Effect.void : oidc.askServer))),
    Effect.forkScoped
  )

  return AuthService.of({
    ...(yield* makeAccountChanges(sessions.current, loadSettings)),
    ...makeOrganizationChoice(model, service),
    getSessionUnsafe: sessions.current,
    keyRing: SubscriptionRef.changes(store.keyRing),

    snapshots: Stream.unwrap(
      Effect.as(
        Deferred.await(isRestored),
        Stream.merge(SubscriptionRef.changes(model), oidcChanges).pipe(Stream.map(snapshot))
      )
    ),

    send: Effect.fnUntraced(function* (command) {
      if (!isCommandAllowed(snapshot(), command)) {
        logger.info("A command came at the wrong time", {
          stage: "command_rejected",
          command: command.type,
          reason: "invalid_state"
        })
      } else if (command.type === "sign_out") {
        yield* sessions.signOut
        yield* oidc.askServer
      } else if (isFormSubmissionCommand(command)) yield* (yield* identity).submit(command)
      else if (!command.isFirst || (!starting && !snapshot().attempt)) {
        // Windows that open together each send a start with `isFirst`; the first raises the count
        // to 1 and the others fall through without effect. A start without `isFirst` goes ahead in
        // any case.
        starting += 1
        // Lowers the count after a failure or an interruption too. Left at 1, it would turn away
        // each later start with `isFirst`.
        yield* Effect.ensuring(
          start(command.method, command.source),
          Effect.sync(() => (starting -= 1))
        )
      }
    }),

    forgetWith: (forget) =>
      Effect.acquireRelease(
        Effect.sync(() => {
          // A new object for each registration, so the same effect registered twice stays in the
          // set twice and each caller removes only its own.
          const entry = { forget }
          forgetting.add(entry)
          return entry
        }),
        (entry) => Effect.sync(() => forgetting.delete(entry))
      )
  })
})

/** Only web pages: any other address could start a program that nobody meant to start. */
const openWebPage = (app: App, address: string): Effect.Effect<boolean> =>
  Effect.promise(async () => {
    // An address that is refused and one that fails to open both give false, so callers have one
    // case to handle.
    const url = parseWebUrl(address)
    if (!url) return false
    return app.links.openExternal(url.href).then(
      () => true,
      () => false
    )
  })
