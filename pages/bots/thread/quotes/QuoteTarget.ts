import type { UserNote } from "#shared/records/bots/userMessages.ts"

/** The composer, for those who quote into it. */
export interface QuoteTarget {
  /** With what the user says of it, or "". False when it wasn't taken. */
  readonly quote: (source: UserNote, note: string) => boolean
  readonly focus: () => void
}

/** A message that can be quoted. */
export type QuotedMessage = Extract<UserNote, { message: object }>["message"]
