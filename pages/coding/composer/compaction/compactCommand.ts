/*
 * Decides whether a message is really the compact command, and whether compaction may run at the
 * moment. Both are pure functions: one reads the parts of a message, the other a snapshot of the
 * session's state.
 */
import type { CodeSessionState } from "#shared/service/code/messages.ts"
import { readCommandWords } from "../commands.ts"
import type { CodeMessageData } from "../payload/codeMessagePayload.ts"

export interface CompactCommand {
  /** What the summary is to keep. */
  readonly instructions?: string
}

/** A message that is no message: it asks for a summary of the conversation. */
export function parseCompactCommand({
  message,
  files,
  annotations
}: Pick<CodeMessageData, "message" | "files" | "annotations">): CompactCommand | undefined {
  const [run, ...others] = message
  // Only a single text part counts. With a file, an annotation or a second part it stays an
  // ordinary message, so that nothing attached is lost.
  if (run?.type !== "text" || others.length + files.length + annotations.length > 0) {
    return undefined
  }
  // "/compact keep the names" gives "keep the names", a bare "/compact" gives an empty object, and
  // "/compactor" gives undefined.
  const instructions = readCommandWords("compact", run.content)
  if (instructions === null) return undefined
  return instructions === "" ? {} : { instructions }
}

export type CompactBlocker =
  | "turn_running"
  | "session_not_ready"
  | "queued_messages"
  | "editing_message"
  | "no_history"

export interface CompactState {
  readonly isTurnRunning: boolean
  readonly isSessionReady: boolean
  readonly turnQueue?: CodeSessionState["turnQueue"]
  readonly isEditingMessage: boolean
  readonly hasHistory: boolean
}

/** Why the conversation can't be summarised now. */
export function getCompactBlocker(state: CompactState): CompactBlocker | null {
  // The first match wins, so the order settles which reason is told when several hold. A paused
  // queue blocks even when it is empty.
  const { turnQueue } = state
  if (state.isTurnRunning) return "turn_running"
  if (!state.isSessionReady) return "session_not_ready"
  if (turnQueue && (turnQueue.paused || turnQueue.items.length > 0)) return "queued_messages"
  if (state.isEditingMessage) return "editing_message"
  return state.hasHistory ? null : "no_history"
}
