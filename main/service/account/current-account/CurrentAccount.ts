/*
 * Tells the rest of the app which account is signed in and with which feature flags. Reads go to
 * the service, tagged with a version that changes with the sign-in and with each move to another
 * account identity. `resolveAccount` also keeps the answer in the settings and falls back on it
 * when the service is slow or fails. Signing out deletes what was kept.
 */
import { Context, Effect, Layer, Stream } from "effect"
import { z } from "zod"
import { isSameAccount, type AccountIdentity } from "#shared/desktop/account/index.ts"
import { withTimeout } from "#shared/helpers/values/withTimeout.ts"
import { applyFeatureFlagOverrides } from "#shared/service/feature-flags/applyFeatureFlagOverrides.ts"
import type { FeatureFlags, UserSession } from "#shared/service/session.ts"
import { Settings } from "../../../base/settings/index.ts"
import { ServiceClient } from "../service-client/ServiceClient.ts"
import { toEffectClient } from "../service-client/toEffectClient.ts"
import { AuthService } from "../sign-in/AuthService.ts"
import {
  createAccountReads,
  type AccountReads,
  type ResolvedAccount
} from "./createAccountReads.ts"

const KEY = "account"
/**
 * Has to fit what `readAndKeep` stores. A kept value of another shape fails to parse and counts as
 * none, which also selects the longer timeout.
 */
const KeptAccountSchema = z.object({
  identity: z.object({ organizationId: z.string(), userId: z.string(), workspaceId: z.string() }),
  featureFlags: z.record(z.string(), z.unknown())
})
/** The service may be out of reach, and then the account counts that it told of last. */
const FIRST_ACCOUNT_TIMEOUT_MS = 8000
const KNOWN_ACCOUNT_TIMEOUT_MS = 1000

/** Who is there: whoever does something for an account asks here whose it is. */
export class CurrentAccount extends Context.Service<
  CurrentAccount,
  AccountReads & {
    /** Remembered until somebody signs out, for starts without the service. */
    readonly resolveAccount: () => Promise<ResolvedAccount | null>
  }
>()("account/CurrentAccount") {
  /** `overrides` of flags count on this machine. */
  static readonly layer = (overrides: FeatureFlags) =>
    Layer.effect(
      CurrentAccount,
      Effect.gen(function* () {
        const settings = yield* Settings
        const { forgetWith } = yield* AuthService
        const { user } = toEffectClient(yield* ServiceClient)
        const reads = createAccountReads({
          getVersion: yield* followAccountVersion,
          askService: () =>
            Effect.runPromise(
              Effect.map(user.session.query(), (session) => toAccount(session, overrides))
            )
        })
        // Only registers the deletion: `Effect.sync` puts it off until the effect is run.
        yield* forgetWith(Effect.sync(() => settings.deleteSetting(KEY)))

        const readAndKeep = async (): Promise<ResolvedAccount | null> => {
          const account = await reads.readAccount()
          if (account) settings.setSetting(KEY, account)
          return account
        }
        return CurrentAccount.of({
          ...reads,
          async resolveAccount() {
            const known = KeptAccountSchema.safeParse(settings.getSetting(KEY)).data
            const timeoutMs = known ? KNOWN_ACCOUNT_TIMEOUT_MS : FIRST_ACCOUNT_TIMEOUT_MS
            // A timeout and a failed request both become null and lead to the kept account. The
            // timeout can't stop the read, so an answer that comes late is still stored for the
            // next call.
            const account = await withTimeout(timeoutMs, readAndKeep()).catch(() => null)
            return account ?? known ?? null
          }
        })
      })
    )
}

const toAccount = (
  { organization, user, workspace }: UserSession,
  overrides: FeatureFlags
): ResolvedAccount => ({
  identity: { organizationId: organization.id, userId: user.id, workspaceId: workspace.id },
  featureFlags: applyFeatureFlagOverrides(organization.featureFlags, overrides)
})

/** People can go to another workspace without signing in anew, and find other things there. */
const followAccountVersion = Effect.gen(function* () {
  const { accountChanges, getSessionUnsafe } = yield* AuthService
  let account: AccountIdentity | null = null
  let moves = 0
  const follow = (next: AccountIdentity): void => {
    // The first account seen is no move. Accounts A, A, B, A give 0, 0, 1 and 2 moves, so coming
    // back to A makes a new version and not the old one again.
    if (account !== null && !isSameAccount(account, next)) moves += 1
    account = next
  }
  // Forked, as following the stream here would keep the function below from ever being returned.
  // It ends with the layer's scope.
  yield* Effect.forkScoped(
    Stream.runForEach(accountChanges, (next) => Effect.sync(() => follow(next)))
  )
  return (): string | null => {
    const session = getSessionUnsafe()
    // Null while nobody is signed in. Session version 5 after two moves gives "5.2".
    return session && `${session.version}.${moves}`
  }
})
