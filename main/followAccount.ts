/*
 * Ties what the app holds for an account to the account service. Some of it is registered with
 * `forgetWith` to be cleared when the account is forgotten, and some follows the stream of account
 * changes. A third stream, of snapshots, decides when to reset the server configuration. The
 * streams run in the background for as long as the layer's scope is open.
 */
import { Effect, Layer, Stream } from "effect"
import type { AccountIdentity } from "#shared/desktop/account/index.ts"
import { DesktopApp } from "./base/app/index.ts"
import { getLogger } from "./base/telemetry/index.ts"
import { makeForgetPreviousAccount } from "./desktop/shell/index.ts"
import { BrowserAccount } from "./panels/agent-browser/index.ts"
import { OskaModuleHosts } from "./panels/modules/index.ts"
import {
  accountKey,
  AuthService,
  OrganizationFlags,
  runtimeConfig
} from "./service/account/index.ts"
import { QuerySync } from "./service/query-sync/index.ts"

const logger = getLogger("account")

/** What the app keeps of an account goes with the account. */
export const followAccount = Layer.effectDiscard(
  Effect.gen(function* () {
    const { accountChanges, forgetWith, snapshots } = yield* AuthService
    const { clear } = yield* QuerySync
    const { forget } = yield* OrganizationFlags
    const { forgetAccount: forgetModules, forgetSessions } = yield* OskaModuleHosts
    const { show: showInBrowser } = yield* BrowserAccount
    const app = yield* DesktopApp
    /** People are signed in there, too. */
    const forgetWebApps = forgetOrTell("What web apps have kept", () => app.forgetViews())
    // It would give the next person the files of this one without asking the service.
    const forgetFiles = forgetOrTell("The browser's cache", () => app.session.clearCache())
    const forgetPreviousAccount = makeForgetPreviousAccount<AccountIdentity>([
      () => forget,
      () => Effect.sync(() => runtimeConfig.settleRuntimeOrigin())
    ])
    // The organization changes without anybody signing out.
    let shown: string | null = null
    // Compares when the effect runs, not when it is made. With accounts A, A, B, the first two do
    // nothing and B ends the sessions of A.
    const forgetSessionsOfPrevious = (account: AccountIdentity) =>
      Effect.suspend(() => {
        const previous = shown
        shown = accountKey(account)
        return previous === null || previous === shown ? Effect.void : forgetSessions
      })
    // After this the next account counts as the first, so it does not run forgetSessions.
    yield* forgetWith(Effect.sync(() => void (shown = null)))
    yield* Effect.forkScoped(Stream.runForEach(accountChanges, forgetSessionsOfPrevious))

    yield* forgetWith(clear)
    yield* forgetWith(forgetWebApps)
    yield* forgetWith(forgetFiles)
    yield* forgetWith(forgetModules)
    yield* forgetWith(Effect.sync(() => showInBrowser(null)))
    yield* Effect.forkScoped(Stream.runForEach(accountChanges, forgetPreviousAccount))
    yield* Effect.forkScoped(
      Stream.runForEach(accountChanges, (account) => Effect.sync(() => showInBrowser(account)))
    )

    // The next person may belong to another organization, whose data is elsewhere.
    let wasSignedIn = false
    // Resets only on the step from signed in to signed out. A start without a session has no such
    // step, and a session end that carries a reason or a switch of organization is passed over.
    const leaveOrganizationServer = Stream.runForEach(snapshots, ({ status, ...snapshot }) =>
      Effect.sync(() => {
        const isSigningOut =
          snapshot.sessionEnd === null && !snapshot.organizationChoice.isSwitching
        if (wasSignedIn && status === "signed_out" && isSigningOut) {
          runtimeConfig.resetDesktopRuntimeConfig("sign_out")
        }
        // Set after the check, which needs the status of the snapshot before. Repeated signed-out
        // snapshots therefore reset nothing more.
        wasSignedIn = status === "signed_in"
      })
    )
    yield* Effect.forkScoped(leaveOrganizationServer)
  })
)

/**
 * A rejected promise would otherwise end the effect as a defect. Here it is logged, and the effect
 * completes.
 */
const forgetOrTell = (what: string, forget: () => Promise<void>): Effect.Effect<void> =>
  Effect.promise(() =>
    forget().catch((cause: unknown) => logger.error(`${what} is still there`, { cause }))
  )
