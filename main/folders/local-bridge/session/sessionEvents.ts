import type { LocalBridgeState } from "#shared/desktop/computer-access/folderAccess.ts"
import type { ConnectFailure } from "../socket/classifyConnectFailure.ts"

/** Since the session began: how often it tried to connect, and whether it went through a proxy at last. */
interface Attempts {
  readonly attemptCount: number
  readonly isViaProxy: boolean
}

export interface OpenFailed extends Attempts {
  readonly kind: "open_failed"
  readonly failure: ConnectFailure
}

export interface SessionEnded extends Attempts {
  readonly kind: "ended"
  readonly reason:
    | "pod_ended"
    | "pod_silent"
    | "chat_mismatch"
    | "final_close_code"
    | "reconnect_grace_expired"
    | "reconnect_refused"
  readonly closeCode: number | null
  readonly lastAttempt: ConnectFailure | null
}

export type SessionEvent =
  | OpenFailed
  | (Attempts & { readonly kind: "connected" })
  | {
      readonly kind: "dropped"
      readonly cause: "socket_closed" | "socket_silent"
      readonly closeCode: number | null
    }
  | SessionEnded

/** Who has opened a session hears of it. */
export interface SessionOwner {
  readonly onStateChange: (state: LocalBridgeState) => void
  readonly onSessionEvent: (event: SessionEvent) => void
}
