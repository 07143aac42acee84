import { createContext, useContext } from "react"
import type { ToolApp } from "../apps/appTools.ts"
import type { ThreadWriting } from "../composer/ThreadWriting.ts"
import type { Workers } from "../rows/workers.ts"
import type { OpenThread } from "../useThread.ts"
import type { ThreadCopy } from "../words/useThreadCopy.ts"

/** What the blocks of a thread need to know of the thread. Always the same object while that stays the same. */
export interface ThreadHost {
  readonly botName: string
  readonly copy: ThreadCopy
  readonly workers: Workers | null
  /** A card names the user's computer only where there are several. */
  readonly computerCount: number
  readonly onOutboxAction: OpenThread["onOutboxAction"]
  /** Where its user writes. */
  readonly writing: ThreadWriting
  /** Brings a block of the thread into view. */
  readonly showEntry: (entryId: string) => void
  readonly showMessage: (messageId: string) => void
  /** Follows what comes of an answer that was given at the end of the thread. */
  readonly showSent: (inboxItemId: string) => void
  /** Null where documents can't be opened: their names stay text. */
  readonly onOpenDocument: ((path: string) => void) | null
  readonly onOpenApp: ((app: ToolApp) => void) | null
}

export const ThreadHostContext = createContext<ThreadHost | null>(null)

export function useThreadHost(): ThreadHost {
  const host = useContext(ThreadHostContext)
  if (!host) throw new Error("Blocks of a thread stand in a ThreadView")
  return host
}
