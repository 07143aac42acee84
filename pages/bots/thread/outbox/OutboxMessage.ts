import type { UserNote } from "#shared/records/bots/userMessages.ts"

/** What keeps a message from going now, and passes. */
export const PASSING_CAUSES = [
  "offline",
  "updating",
  "unavailable",
  "thread_offline",
  "thread_starting",
  "threads_busy"
] as const
export type PassingCause = (typeof PASSING_CAUSES)[number]

/** What keeps it for good. */
const FINAL_REASONS = ["thread_refused", "not_delivered", "thread_gone", "no_access"] as const
export const KEPT_REASONS = [...PASSING_CAUSES, ...FINAL_REASONS] as const
export type NotSentReason = (typeof KEPT_REASONS)[number]

export interface FileRefusal {
  readonly code: string
  readonly fileName: string | null
}

export type OutboxStatus =
  | {
      readonly kind: "sending"
      readonly attempts: number
      /** Why the last attempt has failed. */
      readonly cause: PassingCause | null
    }
  | {
      readonly kind: "accepted"
      readonly delivery:
        | "sent"
        | "queued_for_desktop"
        | "held_until_reconnect"
        | "queued_until_started"
        | "delivering"
      /** Service and desktop don't speak the same version. */
      readonly isSkewed?: true
    }
  /** The service's own words say why, if it has any. */
  | { readonly kind: "refused"; readonly sentence: string }
  | { readonly kind: "files_refused"; readonly refusal: FileRefusal }
  | { readonly kind: "not_sent"; readonly reason: NotSentReason }

/** A file of a message that has not gone yet. */
export interface OutboxFile {
  readonly name: string
  readonly mimeType: string
  /** In bytes. */
  readonly size: number
  /** Null until the service has it. */
  readonly uri: string | null
  /** Its bytes stay here until the message has gone: an upload expires. */
  readonly data: Blob | null
}

/** What somebody has written to a bot, until the thread itself shows it. Times are milliseconds since the epoch. */
export interface OutboxMessage {
  /** Sent again under it, it is the same message. */
  readonly key: string
  readonly text: string
  readonly content: readonly OutboxFile[]
  readonly notes: readonly UserNote[]
  /** When it was sent, or tried again by hand. */
  readonly sentAt: number
  /** Begins the time in which it goes by itself. */
  readonly firstTriedAt: number
  /** Messages go in this order. */
  readonly seq: number
  /** So many of the user's messages stood in the thread before it. */
  readonly shownBefore: number
  readonly status: OutboxStatus
  /** Another one had to go first. */
  readonly hasWaited?: true
}

/** What a composer gives. */
export type NewOutboxMessage = Pick<
  OutboxMessage,
  "key" | "text" | "content" | "notes" | "sentAt" | "shownBefore"
>
