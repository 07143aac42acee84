import type { AccountIdentity } from "#shared/desktop/account/index.ts"
import { getLogger } from "../base/telemetry/index.ts"
import type { AccountReads } from "../service/account/index.ts"
import { followDadiVudUser, type DadiVudUser } from "./followDadiVudUser.ts"

const logger = getLogger("CodeLocal")

export interface DadiVudStart {
  readonly readAccount: AccountReads["readAccount"]
  /** Until the signal is aborted. Few people have bots, so this is loaded with the first one. */
  readonly run: (user: AccountIdentity, signal: AbortSignal) => Promise<void>
}

/** Runs the bots of one user after the other. */
export const startDadiVud = ({ readAccount, run }: DadiVudStart): DadiVudUser =>
  followDadiVudUser(readAccount, (user) => {
    const end = new AbortController()
    run(user, end.signal).catch((error: unknown) => {
      logger.warn("Could not start Dadivud", { error })
    })
    return () => end.abort()
  })
