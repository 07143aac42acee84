import type { BotEvent } from "#shared/records/bots/BotEvent.ts"
import type { UserFile, UserNote } from "#shared/records/bots/userMessages.ts"
import type { ToolApp } from "../apps/appTools.ts"
import type { AnswerView } from "../events/answers.ts"
import type { EventRow } from "../events/eventRows.ts"
import type { TypedView } from "../events/typedViews.ts"
import type { OutboxMessage } from "../outbox/OutboxMessage.ts"

interface Timed {
  readonly id: string
  /** Milliseconds since the epoch. */
  readonly at: number | null
}

/** Before the outbox's key of a message: the key under which a thread has it. */
export const USER_KEY = "user-"

export interface UserNotes {
  readonly notes: readonly UserNote[]
  readonly hasWords: boolean
  readonly hasFiles: boolean
}

export interface UserItem extends Timed {
  readonly kind: "user"
  /** Under which it was sent. Null for one that the service has written itself. */
  readonly sessionKey: string | null
  readonly text: string
  readonly notes: UserNotes | null
  readonly files: readonly UserFile[]
}

/** On its way, or stuck. Its id is the outbox's key. */
export interface PendingUserItem {
  readonly kind: "pending_user"
  readonly id: string
  readonly message: OutboxMessage
  /** Others that were written before it wait, too. */
  readonly hasEarlierWaiting: boolean
}

export interface ToolConnector {
  readonly id: string
  readonly tool: string
  readonly displayName: string | null
  readonly iconUrl: string | null
}

export interface ToolItem extends Timed {
  readonly kind: "tool"
  readonly name: string
  /** "retried": it didn't work, and a later call has made it good. */
  readonly status: "running" | "done" | "failed" | "retried"
  /** In one line, what it does or has done. */
  readonly label: string
  /** It was asked for several things, and did none. */
  readonly didNothing?: true
  /** Why some of it didn't work. */
  readonly reason?: string
  /** On what it works, as JSON has it. */
  readonly target?: string
  readonly browser?: { readonly site: string | null }
  readonly search?: { readonly query: string; readonly hits: readonly unknown[] | null }
  readonly connector?: ToolConnector
  readonly app?: ToolApp
  /** Documents that it has written. */
  readonly writtenPaths: readonly string[]
  /** What it has put before the user. */
  readonly inboxItemId: string | null
  readonly hired: HiredChonk | null
  /** It changes nothing. */
  readonly isRead: boolean
}

export interface HiredChonk {
  readonly botId: string
  readonly name: string
  readonly role: string | null
}

export type HandOffStatus = "running" | "done" | "failed" | "skipped" | "retried"

/** The bot hands work to another thread. */
export interface HandOffItem extends Timed {
  readonly kind: "handoff"
  readonly handle: string
  readonly title: string
  readonly status: HandOffStatus
  readonly threadId?: string
}

export interface ReasoningItem extends Timed {
  readonly kind: "reasoning"
  readonly text: string
  readonly isDone: boolean
  /** Null when nobody knows how long it took. */
  readonly durationMs: number | null
}

export interface ReplyItem extends Timed {
  readonly kind: "reply"
  /** Markdown. */
  readonly text: string
  readonly isStreaming: boolean
}

export type TurnFailure =
  | { readonly kind: "worded"; readonly code: string }
  | {
      readonly kind: "vague"
      readonly about: string
      readonly detail: string | null
      readonly code: string | null
    }

export interface TurnErrorItem extends Timed {
  readonly kind: "turn_error"
  readonly failure: TurnFailure
}

export interface SessionFailedItem {
  readonly kind: "session_failed"
  readonly id: "session_failed"
  readonly code: string | null
  readonly reason: string | null
}

type Typed<View> = View extends TypedView ? View & Timed : never

export interface EventItem extends Timed {
  readonly kind: "event"
  readonly row: EventRow
  readonly payload: BotEvent
}

/** All that the bot says and does by itself. */
export type OskaItem = ToolItem | HandOffItem | ReasoningItem | ReplyItem | TurnErrorItem

/** One thing that a thread tells. */
export type ThreadItem =
  | UserItem
  | PendingUserItem
  | Typed<Exclude<TypedView, AnswerView>>
  | (AnswerView & Timed)
  | EventItem
  | OskaItem
  | SessionFailedItem

const oskaKinds: ReadonlySet<ThreadItem["kind"]> = new Set([
  "tool",
  "handoff",
  "reasoning",
  "reply",
  "turn_error"
])

export const isOskaItem = (item: ThreadItem): item is OskaItem => oskaKinds.has(item.kind)
