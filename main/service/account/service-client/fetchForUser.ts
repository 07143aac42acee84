import { isSameAccount, type AccountIdentity } from "#shared/desktop/account/index.ts"
import type { AccountReads } from "../current-account/createAccountReads.ts"
import { followTenantSwitches } from "../web-session/authenticatedTransport.ts"
import type { Fetch } from "./withHeadersDeadline.ts"

export interface UserFetchOptions {
  readonly fetch: Fetch
  readonly user: AccountIdentity
  readonly readAccount: AccountReads["readAccount"]
  readonly signal: AbortSignal
  readonly followSwitches?: (onSwitch: () => void) => () => void
}

/**
 * Sends what is meant for this user in this workspace, and nothing once the service answers for another one. It files
 * what it gets where the user is at that moment, and nobody would notice.
 */
export function fetchForUser({
  fetch,
  user,
  readAccount,
  signal,
  followSwitches = followTenantSwitches
}: UserFetchOptions): Fetch {
  let moves = 0
  /** After so many moves, the user was there. */
  let confirmedMoves = -1
  let staying = new AbortController()
  const stopFollowing = followSwitches(() => {
    moves += 1
    staying.abort()
    staying = new AbortController()
  })
  signal.addEventListener("abort", stopFollowing)

  return async (url, init = {}) => {
    if (confirmedMoves !== moves) {
      const askedAt = moves
      const account = await readAccount({ isPatient: true })
      const isThere = account !== null && isSameAccount(account.identity, user)
      if (!isThere || moves !== askedAt) throw new Error("The user may have gone elsewhere")
      confirmedMoves = askedAt
    }
    const signals = [signal, staying.signal, ...(init.signal ? [init.signal] : [])]
    return fetch(url, { ...init, signal: AbortSignal.any(signals) })
  }
}
