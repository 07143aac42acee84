import { isSameAccount, type AccountIdentity } from "#shared/desktop/account/index.ts"
import { computeBackoffDelay } from "#shared/helpers/retry/index.ts"
import { opensDadiVud } from "#shared/service/bots/opensDadiVud.ts"
import type { AccountReads } from "../service/account/index.ts"
import { pause } from "./pause.ts"

export interface DadiVudUser {
  /** It may be somebody else's turn. */
  readonly check: () => void
  /** Nobody is signed in any more. */
  readonly leave: () => void
}

/**
 * Calls back with whoever is signed in, if their organization has bots. What that gives is called when it is
 * another user's turn.
 */
export function followDadiVudUser(
  readAccount: AccountReads["readAccount"],
  onUser: (user: AccountIdentity) => () => void
): DadiVudUser {
  let current: { readonly user: AccountIdentity; readonly stop: () => void } | null = null
  let reading = new AbortController()

  const stop = (): void => {
    current?.stop()
    current = null
  }

  async function read(signal: AbortSignal): Promise<void> {
    for (let attempt = 1; !signal.aborted; attempt++) {
      const account = await readAccount({ isPatient: true })
      if (signal.aborted) return
      if (account) {
        take(account.identity, opensDadiVud({ organization: account }))
        return
      }
      await pause(computeBackoffDelay(attempt, { baseMs: 1000, jitter: "equal" }), signal)
    }
  }

  function take(user: AccountIdentity, hasBots: boolean): void {
    if (hasBots && current && isSameAccount(current.user, user)) return
    stop()
    if (hasBots) current = { user, stop: onUser(user) }
  }

  return {
    check() {
      reading.abort()
      reading = new AbortController()
      void read(reading.signal)
    },
    leave() {
      reading.abort()
      stop()
    }
  }
}
