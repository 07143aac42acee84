import { createContext, useContext, type ReactNode } from "react"
import type { CodeMcpAppPart } from "./displayParts.ts"
import type { AssistantMessageItem, UserMessageItem } from "./threadItems.ts"

export type SummaryScope = "up_to_here" | "from_here"

/** What the items of a thread may ask of the page around it. */
export interface SessionThreadHost {
  readonly projectId: string
  /** Null while the service does not know the session yet. */
  readonly sessionId: string | null
  /** Takes a message back, to say it in other words. Null where the session can't forget. */
  readonly rewind: ((item: UserMessageItem) => void) | null
  /** Sends a message again that did not arrive. */
  readonly resend: ((item: UserMessageItem) => void) | null
  /** Puts such a message back into the composer. */
  readonly change: ((item: UserMessageItem) => void) | null
  /** Forgets such a message. */
  readonly discard: ((item: UserMessageItem) => void) | null
  /** Null for a turn that can't be tried again. */
  readonly retryTurn: ((item: AssistantMessageItem) => void) | null
  /** The newest turn that has failed. */
  readonly retryableItemKey: string | null
  readonly isRetrying: boolean
  /** The last answer that was copied from another session. */
  readonly forkBoundaryEntryId: string | null
  readonly openForkSource: () => void
  /** Copies the session up to here. Null where that can't be done. */
  readonly forkAfter: ((item: AssistantMessageItem) => void) | null
  /** Puts a summary in the place of what was said on one side of a message, itself among it. */
  readonly summarize: ((item: UserMessageItem, scope: SummaryScope) => void) | null
  /** The message at which that is being done. */
  readonly summarizedEntryId: string | null
  readonly drawApp: ((part: CodeMcpAppPart) => ReactNode) | null
}

export const SessionThreadHostContext = createContext<SessionThreadHost>({
  projectId: "",
  sessionId: null,
  rewind: null,
  resend: null,
  change: null,
  discard: null,
  retryTurn: null,
  retryableItemKey: null,
  isRetrying: false,
  forkBoundaryEntryId: null,
  openForkSource() {},
  forkAfter: null,
  summarize: null,
  summarizedEntryId: null,
  drawApp: null
})

export const useSessionThreadHost = (): SessionThreadHost => useContext(SessionThreadHostContext)
