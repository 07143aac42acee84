import { Context, Deferred, Effect, Layer } from "effect"
import type { AccountIdentity } from "#shared/desktop/account/index.ts"
import { accountKey } from "../../service/account/index.ts"

/** Whose sign-ins the browser has: each account on each server has its own. */
export class BrowserAccount extends Context.Service<
  BrowserAccount,
  {
    /** The app's pages show this account, or null once it has gone. */
    readonly show: (account: AccountIdentity | null) => void
    /** Waits until the pages show somebody. */
    readonly isKnown: Effect.Effect<void>
    /** Names what the websites have kept for whoever is shown. */
    readonly profileName: () => string
  }
>()("agent-browser/BrowserAccount") {
  static readonly layer = Layer.sync(BrowserAccount, () => {
    let profileName: string | null = null
    let known = Deferred.makeUnsafe<void>()
    return {
      show(account) {
        if (account) Deferred.doneUnsafe(known, Effect.void)
        else known = Deferred.makeUnsafe<void>()
        profileName = account && `browser-${accountKey(account)}`
      },
      isKnown: Effect.suspend(() => Deferred.await(known)),
      profileName() {
        if (profileName === null) throw new Error("Nobody is signed in")
        return profileName
      }
    }
  })
}
