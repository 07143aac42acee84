import type { DadiVudHost } from "../../coding/code-backend/index.ts"

/** This machine, as the bots of one user see it. */
export interface BotComputer {
  /** Of this installation, the same after each start. */
  readonly clientId: string
  /** What its user calls it. */
  readonly machine: string
  /** Whether sessions may begin here at all. */
  readonly canStartLocal: () => Promise<boolean>
  /** Null while nothing codes here for this user. */
  readonly findHost: () => Promise<DadiVudHost | null>
  /** The same, and begins coding where that is allowed. */
  readonly startHost: () => Promise<DadiVudHost | null>
  readonly follow: (
    listeners: {
      /** A session of this machine has changed. */
      readonly onSession: (sessionId: string) => void
      /** Coding has begun here, or ended. */
      readonly onHost: () => void
    },
    signal: AbortSignal
  ) => void
}
