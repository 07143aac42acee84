import type { HireLevel, InboxAnswer, InboxItem } from "#shared/records/bots/InboxItem.ts"

/** How the last write of an ask stands. */
export type AskWriteState =
  | "sending"
  | "sent"
  | "snoozed"
  | "too_long"
  | "hire_access_unsupported"
  | "already_closed"
  | "rule_cap"
  | "failed"

export interface AskWrite {
  readonly state: AskWriteState
  /** Milliseconds since the epoch. From then on it has this state. */
  readonly at: number
  /** The same once more: the service counts it once. */
  readonly sendAgain: () => void
}

/** As `inbox.answer` takes it. For approvals, hires and plugins `choice` is a word of the wire. */
export interface AskAnswer extends InboxAnswer {
  /** What a bot that is taken on may do, by server. */
  readonly access?: Readonly<Record<string, HireAccess>>
}

export interface HireAccess {
  readonly level: HireLevel
  /** Tools that may act by themselves though they would ask first. */
  readonly allowed: string[]
}

export interface AskCardProps<Item extends InboxItem = InboxItem> {
  /** Whose inbox it is in. */
  readonly botId: string
  readonly botName: string
  readonly item: Item
  readonly write: AskWrite | null
  /** How many computers its user has: only then does a card name the one that it means. */
  readonly computerCount: number
  /** True once the service has it. */
  readonly onAnswer: (answer: AskAnswer) => Promise<boolean>
  /** For a notice: it was read. For all others: no answer. */
  readonly onDismiss: () => void
  readonly onSnooze: () => void
  readonly onDecidePlugin: (decision: "save" | "discard") => void
  /** Of the bot's documents. Without it the card only names them. */
  readonly onOpenDocument?: (path: string) => void
}
