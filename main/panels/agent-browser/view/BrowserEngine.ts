import type { EnginePage } from "../actions/EnginePage.ts"
import type { BrowserInterruptReason } from "../service/BrowserOperationError.ts"
import type {
  BrowserAction,
  BrowserPageText,
  BrowserScrollOptions,
  BrowserScrollResult,
  BrowserSnapshotOptions,
  BrowserSnapshotResult
} from "../service/pageOperations.ts"

/** Reads a page for the agent and acts on it. Operations fail with a `BrowserOperationError`. */
export interface BrowserEngine {
  readonly read: (signal: AbortSignal) => Promise<BrowserPageText>
  readonly snapshot: (
    options: BrowserSnapshotOptions,
    signal: AbortSignal
  ) => Promise<BrowserSnapshotResult>
  readonly scroll: (
    options: BrowserScrollOptions,
    signal: AbortSignal
  ) => Promise<BrowserScrollResult>
  readonly act: (action: BrowserAction, signal: AbortSignal) => Promise<void>
  /** What a snapshot said of an element. */
  readonly describeRef: (ref: string, snapshotId?: string) => string | undefined
  /** Ends all that runs with `browserInterruptError(reason)`. The next operation works again. */
  readonly interrupt: (reason: BrowserInterruptReason) => void
  /** The same, and the page is left alone. */
  readonly disconnect: (reason: BrowserInterruptReason, clearSnapshots: boolean) => void
}

export type CreateBrowserEngine = (page: EnginePage) => BrowserEngine
