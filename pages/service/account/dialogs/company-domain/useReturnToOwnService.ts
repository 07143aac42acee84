/*
 * Asks the main process to switch to the given address and keeps how far that has come, for
 * buttons to follow.
 */
import { useState } from "react"
import { logFailure } from "../../../../base/telemetry/index.ts"
import type { ServerDeparture } from "./companyDomainStep.ts"
import { useServerChoiceCommands } from "./useServerChoiceCommands.ts"

export interface ReturnToOwnService {
  readonly departure: ServerDeparture
  readonly leave: (ownServiceURL: string) => Promise<void>
}

/** Leads from a company's server back to the service that the app comes with. */
export function useReturnToOwnService(): ReturnToOwnService {
  const { switchServer } = useServerChoiceCommands()
  const [departure, setDeparture] = useState<ServerDeparture>("idle")
  return {
    departure,
    async leave(ownServiceURL) {
      setDeparture("connecting")
      try {
        const { status } = await switchServer(ownServiceURL)
        // Only "quit_pending" is kept, as the app is then about to end. Another outcome, like a
        // failure, goes back to "idle", so leaving can be tried again.
        setDeparture(status === "quit_pending" ? status : "idle")
      } catch (error) {
        logFailure("Desktop server use failed", error)
        setDeparture("idle")
      }
    }
  }
}
