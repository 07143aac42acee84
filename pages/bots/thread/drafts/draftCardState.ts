import type { BotStanding } from "#shared/records/bots/BotState.ts"
import {
  HIRE_CHOICES,
  readInbox,
  type InboxItem,
  type InboxItemOf
} from "#shared/records/bots/InboxItem.ts"
import { refusalOf } from "../../procedures/index.ts"

/** What is known of a bot that is being drafted. */
export type DraftReading =
  | { readonly kind: "unread" | "ended" | "start_failed" }
  | {
      readonly kind: "ready"
      readonly hireStatus: string | null
      readonly inbox: readonly InboxItem[]
    }

export type DraftCardState =
  /** It works on its job, or on what the user has answered. */
  | { readonly kind: "drafting"; readonly wait: "job" | "answers" }
  | { readonly kind: "questions"; readonly question: InboxItemOf<"question"> }
  | { readonly kind: "setup" | "answered"; readonly hire: InboxItemOf<"hire"> }
  | { readonly kind: "settled"; readonly outcome: "hired" | "let_go" | "failed" | "gone" }
  | { readonly kind: "refused" }

export const DRAFT_POLL_MS = 3000

export function draftReadingOf(view: BotStanding | undefined): DraftReading {
  switch (view?.kind) {
    case "ready": {
      const { hireStatus = null, inbox } = view.state
      return { kind: "ready", hireStatus, inbox: readInbox(inbox) }
    }
    case "stopped":
    case "ended":
      return { kind: "ended" }
    case "start_failed":
      return { kind: "start_failed" }
    default:
      return { kind: "unread" }
  }
}

const newest = <Item extends InboxItem>(items: readonly Item[]): Item | undefined =>
  items.toSorted((one, other) => other.createdAt - one.createdAt)[0]

export function readyCardState(
  inbox: readonly InboxItem[],
  hireStatus: string | null
): DraftCardState {
  const hire = newest(inbox.filter((item) => item.kind === "hire"))
  if (hire?.status === "open") return { kind: "setup", hire }
  const choice = hire?.answer?.choice
  if (hireStatus === "active") return { kind: "settled", outcome: "hired" }
  if (hireStatus === "archived") {
    // It may have been taken on, and have worked for a year.
    return { kind: "settled", outcome: choice === HIRE_CHOICES.approve ? "gone" : "let_go" }
  }
  const isToChange = choice === HIRE_CHOICES.changes
  if (hire?.status === "answered" && !isToChange) return { kind: "answered", hire }
  const questions = inbox.filter((item) => item.kind === "question")
  const question = newest(questions.filter(({ status }) => status === "open"))
  if (question) return { kind: "questions", question }
  const hasSaid = isToChange || questions.some(({ status }) => status === "answered")
  return { kind: "drafting", wait: hasSaid ? "answers" : "job" }
}

/** `errorCode` is that of the last read, if it has failed. `isListed`: the user has the bot. */
export function draftCardStateOf(
  reading: DraftReading,
  errorCode: string | null,
  isListed = false
): DraftCardState {
  const refusal = refusalOf(errorCode)
  if (refusal === "not_found") return { kind: "settled", outcome: "gone" }
  if (refusal) return { kind: "refused" }
  if (reading.kind === "ready") return readyCardState(reading.inbox, reading.hireStatus)
  // One that stands still was taken on, and can begin again.
  if (reading.kind === "ended") return { kind: "settled", outcome: isListed ? "hired" : "gone" }
  if (reading.kind === "start_failed") return { kind: "settled", outcome: "failed" }
  return { kind: "drafting", wait: "job" }
}

/** False once nothing will change any more. */
export function draftPollMs(reading: DraftReading, errorCode: string | null): number | false {
  const { kind } = draftCardStateOf(reading, errorCode)
  const isOver = kind === "settled" || kind === "refused"
  return isOver ? false : DRAFT_POLL_MS
}
