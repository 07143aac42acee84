import type { AccountIdentity } from "#shared/desktop/account/index.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import type { RunningAppServerCodeBackend } from "../local/RunningAppServerCodeBackend.ts"
import { dadiVudCallFailure, type DadiVudClient } from "./dadiVudClient.ts"
import type { DadiVudOptions } from "./runDadiVud.ts"

const logger = getLogger("CodeLocal")

export interface DadiVud {
  /**
   * Calls back with each user whose bots may work on this machine: nobody's, before they have agreed. What
   * that gives is called when it is another user's turn.
   */
  readonly followDadiVudUser: (onUser: (user: AccountIdentity) => () => void) => () => void
  /** Few people have bots, so what runs them is loaded with the first one. */
  readonly load: () => Promise<{
    readonly createDesktopDadiVudClient: () => DadiVudClient
    readonly runDadiVud: (options: Omit<DadiVudOptions, "runPass">) => () => void
  }>
}

/** Lets the user's bots work on this machine while its backend runs. */
export const startDadiVud = (
  backend: Pick<RunningAppServerCodeBackend, "dadiVudHost">,
  { followDadiVudUser, load }: DadiVud
): (() => void) =>
  followDadiVudUser((user) => {
    let isStopped = false
    let stop: (() => void) | undefined
    const run = async (): Promise<void> => {
      const { createDesktopDadiVudClient, runDadiVud } = await load()
      if (isStopped) return
      stop = runDadiVud({
        backend,
        bot: createDesktopDadiVudClient(),
        user,
        onError: (what, error) =>
          logger.warn(`Dadivud: ${what}`, { ...dadiVudCallFailure(error), error }),
        onReport: (line) => logger.info("Dadivud: local session report", { line })
      })
    }
    run().catch((error: unknown) => logger.warn("Could not start Dadivud", { error }))
    return () => {
      isStopped = true
      stop?.()
    }
  })
