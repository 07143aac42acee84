import type { BotEvent } from "./BotEvent.ts"
import type { InboxAnswer } from "./InboxItem.ts"
import type { UserFile, UserNote } from "./userMessages.ts"

/** One of a bot's threads, as events name it. */
export interface WorkerRef {
  readonly handle: string
  readonly title: string
  readonly role?: "worker" | "orchestrator"
}

export type WorkerOutcome = "done" | "blocked" | "failed" | "stopped"

/** What can wake a bot, by `type`. There may be others tomorrow. */
export type WakingEvent =
  | { readonly type: "schedule_fired" | "trigger_fired"; readonly name: string }
  | {
      readonly type: "worker_result"
      readonly worker: WorkerRef
      readonly outcome: WorkerOutcome
      /** Its last words. */
      readonly report: string | null
    }
  /** What another thread of the bot wants of this one. */
  | { readonly type: "brief"; readonly from: WorkerRef; readonly text: string }
  | { readonly type: "connection_changed"; readonly app: string; readonly isConnected: boolean }
  | {
      readonly type: "inbox_answered"
      readonly inboxItemId: string
      readonly question: string
      readonly answer: InboxAnswer
      readonly document?: string
    }
  | {
      readonly type: "kivet_message"
      /** An address: a bot's id, or "oska". */
      readonly from: string
      readonly name: string | null
      readonly text: string
      readonly expectsReply: boolean
    }
  /** Somebody has used an app that the bot has shown. */
  | { readonly type: "app_used"; readonly title: string; readonly tool: string }
  | {
      readonly type: "local_tool"
      readonly server: string
      readonly tool: string
      readonly outcome: "ok" | "declined" | "timed_out" | "offline"
      readonly isError: boolean
    }

export const wakingEvent = (event: WakingEvent): BotEvent => ({ kind: "event", data: { event } })

/** Several at once, after the bot was busy or away. */
export const sinceLastWake = (events: readonly WakingEvent[]): BotEvent => ({
  kind: "since_last_wake",
  data: { events: events.map((event) => ({ event })) }
})

/** What the user has quoted in a message. */
export const documentNotes = (
  notes: readonly UserNote[],
  hasWords: boolean,
  hasFiles: boolean
): BotEvent => ({ kind: "document_notes", data: { notes, hasWords, hasFiles } })

export const userFiles = (files: readonly UserFile[]): BotEvent => ({
  kind: "user_files",
  data: { files }
})
