import { createContext, useContext, type ReactNode } from "react"
import type { CodeMcpAppPart } from "../transcript/displayParts.ts"
import type { AssistantMessageItem, UserMessageItem } from "../transcript/threadItems.ts"

/** What the items of a thread may ask of the page around it. */
export interface SessionThreadHost {
  /** Null while the service does not know the session yet. */
  readonly sessionId: string | null
  /** Takes a message back, to say it in other words. Null where the session can't forget. */
  readonly rewind: ((item: UserMessageItem) => void) | null
  /** Sends a message again that did not arrive. */
  readonly resend: ((item: UserMessageItem) => void) | null
  /** Forgets such a message. */
  readonly discard: ((item: UserMessageItem) => void) | null
  /** Null for a turn that can't be tried again. */
  readonly retryTurn: ((item: AssistantMessageItem) => void) | null
  /** The newest turn that has failed. */
  readonly retryableItemKey: string | null
  readonly isRetrying: boolean
  readonly openForkSource: (() => void) | null
  /** Copies the session up to here. */
  readonly forkAfter: ((item: AssistantMessageItem) => void) | null
  readonly drawApp: ((part: CodeMcpAppPart) => ReactNode) | null
}

export const SessionThreadHostContext = createContext<SessionThreadHost>({
  sessionId: null,
  rewind: null,
  resend: null,
  discard: null,
  retryTurn: null,
  retryableItemKey: null,
  isRetrying: false,
  openForkSource: null,
  forkAfter: null,
  drawApp: null
})

export const useSessionThreadHost = (): SessionThreadHost => useContext(SessionThreadHostContext)
