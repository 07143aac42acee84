/*
 * Holds the state of the sign-in and offers it to the rest of the app as commands in and snapshots
 * out. `sessions` and `attempts` share one `model`: an attempt that succeeds is handed to
 * `sessions.complete`, and `snapshot` turns the model into what readers see. A stored session is
 * restored in the background, and `isRestored` holds the snapshots back until that has ended.
 * `send` checks each command against the present snapshot before it picks who carries it out.
 */
import type { App } from "#desktop-shell"
import {
  isFormSubmissionCommand,
  type AccountIdentity,
  type AuthCommand,
  type AuthSnapshot
} from "#shared/account/index.ts"
import { parseWebUrl } from "#shared/links/index.ts"
import { Context, Deferred, Effect, Layer, Stream, SubscriptionRef, type Scope } from "effect"
import { getLogger } from "../../telemetry/index.ts"
import { getResolvedDesktopConfig } from "../getResolvedDesktopConfig.ts"
import { ServiceClient } from "../service-client/ServiceClient.ts"
import { buildExchangeCallbackURL } from "./identity-flows/buildExchangeCallbackURL.ts"
import { makeIdentityClient } from "./identity-flows/IdentityClient.ts"
import { makeAttempts } from "./identity-flows/makeAttempts.ts"
import { noOidcSignIn } from "./oidc/OidcSignIn.ts"
import { runAuth } from "./runningAuth.ts"
import { loadAccountSettings } from "./session/loadAccountSettings.ts"
import { makeAccountChanges } from "./session/makeAccountChanges.ts"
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

const logger = getLogger("desktop_auth")

/** Who is signed in to the app, and how somebody comes to be. */
export class AuthService extends Context.Service<
  AuthService,
  {
    /**
     * Has no error to give: a command that is refused is only logged, so its sender learns the
     * outcome from the snapshots.
     */
    readonly send: (command: AuthCommand) => Effect.Effect<void>
    /** Begins when it is known whether somebody is signed in. */
    readonly snapshots: Stream.Stream<AuthSnapshot>
    /**
     * Answers at once and does not wait for the restoring, as `snapshots` does.
     */
    readonly getSessionUnsafe: () => DesktopAuthSession | null
    /** The pages show another account. */
    readonly accountChanged: (identity: AccountIdentity) => Effect.Effect<void>
    readonly accountChanges: Stream.Stream<AccountIdentity>
    /** Runs before somebody else can be signed in, for as long as the caller lives. */
    readonly forgetWith: (forget: Effect.Effect<void>) => Effect.Effect<void, never, Scope.Scope>
  }
>()("account/AuthService") {
  static readonly layer = ({ app, settings, activeScheme, launchId }: AuthOptions) =>
    Layer.effect(
      AuthService,
      Effect.gen(function* () {
        const model = yield* SubscriptionRef.make(dormant)
        // Completed once, when the restoring is over, whatever came of it.
        const isRestored = yield* Deferred.make<void>()
        const client = makeIdentityClient((url, init) => app.session.fetch(url, init))
        const loadSettings = loadAccountSettings(yield* ServiceClient)
        // Filled by `forgetWith` and emptied as its callers end.
        const forgetting = new Set<{ readonly forget: Effect.Effect<void> }>()
        const oidc = noOidcSignIn

        // `forgetAccount` is suspended so that it goes through the set as it stands when it runs,
        // including those who registered long after this line. They run one after the other.
        const sessions = yield* makeSessions({
          model,
          store: new SessionStore(settings, app.secrets),
          oidc,
          loadSettings,
          revoke: client.signOut,
          forgetAccount: Effect.suspend(() =>
            Effect.forEach(forgetting, ({ forget }) => forget, { discard: true })
          ),
          launchId
        })
        // The callback address is built anew for each attempt, with the locale and the service's
        // address as they are then.
        const attempts = yield* makeAttempts({
          model,
          client,
          callbackURL: (attemptId) =>
            buildExchangeCallbackURL(
              { ...getResolvedDesktopConfig(), activeScheme },
              app.appearance.locale,
              attemptId
            ),
          openBrowser: (url) => openBrowser(app, url),
          complete: sessions.complete
        })
        const { accountChanged, accountChanges } = yield* makeAccountChanges(
          sessions.current,
          loadSettings
        )

        // Reads the model itself and ignores the value that the stream passes in, so the same
        // function serves the check in `send`. A slow reader may therefore get the newest state
        // twice in place of an older one.
        const snapshot = () =>
          toSnapshot(SubscriptionRef.getUnsafe(model), {
            isEnabled: oidc.isEnabled(),
            authStorageFailure: false,
            view: oidc.getSnapshot()
          })

        yield* runAuth({
          getSessionUnsafe: sessions.current,
          isRestored: Deferred.await(isRestored),
          resolveOidcIdToken: oidc.resolveIdToken,
          reconcileSession: sessions.reconcileSession,
          handleCallback: attempts.handleCallback
        })
        // Forked, so that the layer is ready without waiting for the stored session. `ensuring`
        // completes `isRestored` after a failure or an interruption too; otherwise nobody would
        // ever get a snapshot.
        yield* sessions.restore.pipe(
          Effect.ensuring(Deferred.succeed(isRestored, undefined)),
          Effect.forkScoped
        )

        // Each reader of `snapshots` first waits for `isRestored`, then gets the present state and
        // every change after it.
        return AuthService.of({
          accountChanged,
          accountChanges,
          getSessionUnsafe: sessions.current,

          snapshots: Stream.unwrap(
            Effect.as(
              Deferred.await(isRestored),
              Stream.map(SubscriptionRef.changes(model), snapshot)
            )
          ),

          send: Effect.fnUntraced(function* (command) {
            // The order of the branches matters: signing out and submitted forms are dealt with
            // before the way of signing in is chosen.
            if (!isCommandAllowed(snapshot(), command)) {
              logger.info("A command came at the wrong time", {
                stage: "command_rejected",
                command: command.type,
                reason: "invalid_state"
              })
            } else if (command.type === "sign_out") yield* sessions.signOut
            else if (isFormSubmissionCommand(command)) yield* attempts.submit(command)
            else if (oidc.isEnabled()) {
              // Both false and null from `isEnabled` lead past this branch to `attempts.start`.
              yield* sessions.selectOidcMethod
              yield* oidc.authenticate(command.source)
            } else yield* attempts.start(command.method)
          }),

          forgetWith: (forget) =>
            Effect.acquireRelease(
              Effect.sync(() => {
                // A new object for each call: if two callers register the same Effect, the set
                // keeps both, and the end of one does not remove the other's.
                const entry = { forget }
                forgetting.add(entry)
                return entry
              }),
              (entry) => Effect.sync(() => forgetting.delete(entry))
            )
        })
      })
    )
}

/** Only web pages: any other address could start a program that nobody meant to start. */
const openBrowser = (app: App, address: string): Effect.Effect<boolean> =>
  Effect.promise(async () => {
    // What gets opened is the parsed address, not the text that came in. False stands for a
    // refused address as well as for a failed opening; the rejection is caught because
    // `Effect.promise` would make a defect of it.
    const url = parseWebUrl(address)
    if (!url) return false
    return app.links.openExternal(url.href).then(
      () => true,
      () => false
    )
  })
