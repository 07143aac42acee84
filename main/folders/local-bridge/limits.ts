import type { BackoffOptions } from "#shared/helpers/retry/index.ts"
import {
  LOCAL_BRIDGE_CLOSE_CODES,
  LOCAL_BRIDGE_HEARTBEAT_INTERVAL_MS
} from "#shared/service/local-bridge/localBridge.ts"

export const LOCAL_BRIDGE_READY_TIMEOUT_MS = 15_000

/** A burst of answers doesn't take the whole line from the user, nor the service by surprise. */
export const LOCAL_BRIDGE_DESKTOP_SEND_BUDGET = {
  bytes: 64 * 1024 * 1024,
  frames: 1000,
  windowMs: 1000
} as const

/** Frames that came before those that they follow. */
export const LOCAL_BRIDGE_DESKTOP_MAX_WAITING_FRAMES = 64

/** Of the whole answer. It fits into a frame. */
export const LOCAL_BRIDGE_APP_TOOL_MAX_RESULT_BYTES = 4 * 1024 * 1024

/** Coming back would change nothing. */
export const FINAL_CLOSE_CODES: ReadonlySet<number> = new Set([
  LOCAL_BRIDGE_CLOSE_CODES.POLICY_VIOLATION,
  LOCAL_BRIDGE_CLOSE_CODES.MESSAGE_TOO_BIG
])

export interface LocalBridgeTiming {
  /** How often the workspace tells what has arrived. */
  readonly heartbeatMs: number
  /** How long frames that are missing may still come by themselves. */
  readonly gapWaitMs: number
  /** Without any frame for so long, the connection is dead. */
  readonly socketSilenceMs: number
  /** Without a word of the workspace for so long, nobody needs this computer any more. */
  readonly podSilenceMs: number
  /** Counts from the last frame. It ends before the workspace's silence does. */
  readonly reconnectGraceMs: number
  /** Shorter interruptions are nobody's concern. */
  readonly reconnectingNoticeMs: number
  readonly reconnectBackoff: BackoffOptions
  /** Only the first delay counts. */
  readonly restartBackoff: BackoffOptions
}

export const LOCAL_BRIDGE_TIMING: LocalBridgeTiming = {
  heartbeatMs: LOCAL_BRIDGE_HEARTBEAT_INTERVAL_MS,
  gapWaitMs: 1000,
  socketSilenceMs: 20_000,
  podSilenceMs: 150_000,
  reconnectGraceMs: 120_000,
  reconnectingNoticeMs: 3000,
  reconnectBackoff: { baseMs: 500, capMs: 10_000, jitter: "equal" },
  restartBackoff: { baseMs: 4000, jitter: "full" }
}
