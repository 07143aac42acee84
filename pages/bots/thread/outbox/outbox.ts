import type { SendReceipt } from "#shared/records/bots/userMessages.ts"
import type {
  NewOutboxMessage,
  OutboxMessage,
  OutboxStatus,
  PassingCause,
  NotSentReason
} from "./OutboxMessage.ts"

const dayMs = 24 * 60 * 60 * 1000

/** So long a message goes by itself as soon as it can: somebody may be at sea for two weeks. */
export const RETRY_WINDOW_MS = 30 * dayMs
/** Nobody's words go sooner than somebody forgets them. */
export const SAVED_FOR_MS = 365 * dayMs
export const MAX_OUTBOX_MESSAGES = 500

type Outbox = readonly OutboxMessage[]

export type SendFailure =
  | { readonly kind: "content"; readonly sentence: string }
  | { readonly kind: "final"; readonly reason: NotSentReason }
  | { readonly kind: "passing"; readonly cause: PassingCause }

export type SendOutcome =
  | { readonly kind: "receipt"; readonly receipt: SendReceipt }
  | { readonly kind: "failed"; readonly failure: SendFailure }

const notTriedYet: OutboxStatus = { kind: "sending", attempts: 0, cause: null }

export function enqueue(outbox: Outbox, message: NewOutboxMessage): Outbox {
  const hasToWait = outbox.some(({ status }) => status.kind === "sending")
  return capped([
    ...outbox,
    {
      ...message,
      firstTriedAt: message.sentAt,
      seq: nextSeq(outbox),
      status: notTriedYet,
      ...(hasToWait && { hasWaited: true })
    }
  ])
}

const nextSeq = (outbox: Outbox): number => Math.max(0, ...outbox.map(({ seq }) => seq)) + 1

/** The one whose turn it is. */
export const nextToSend = (outbox: Outbox): OutboxMessage | undefined =>
  outbox
    .filter(({ status }) => status.kind === "sending")
    .toSorted((one, other) => one.seq - other.seq)[0]

/** What was written behind it goes later. */
export const isWaiting = (status: OutboxStatus): boolean =>
  status.kind === "sending" || (status.kind === "accepted" && status.delivery !== "sent")

export function statusAfter(
  outcome: SendOutcome,
  { status, firstTriedAt }: Pick<OutboxMessage, "status" | "firstTriedAt">,
  now: number
): OutboxStatus {
  if (outcome.kind === "receipt") return statusOfReceipt(outcome.receipt)
  const { failure } = outcome
  if (failure.kind === "content") return { kind: "refused", sentence: failure.sentence }
  if (failure.kind === "final") return { kind: "not_sent", reason: failure.reason }
  const { cause } = failure
  if (now - firstTriedAt >= RETRY_WINDOW_MS) return { kind: "not_sent", reason: cause }
  const attempts = status.kind === "sending" ? status.attempts : 0
  return { kind: "sending", attempts: attempts + 1, cause }
}

export function statusOfReceipt(receipt: SendReceipt): OutboxStatus {
  switch (receipt.kind) {
    case "sent_to_session":
      return { kind: "accepted", delivery: "sent" }
    case "delivering":
      return {
        kind: "accepted",
        delivery: "delivering",
        ...(receipt.skewed && { isSkewed: true })
      }
    case "files_refused": {
      const { code, fileName = null } = receipt
      return { kind: "files_refused", refusal: { code, fileName } }
    }
    case "not_delivered":
      return { kind: "not_sent", reason: "not_delivered" }
    default:
      return { kind: "accepted", delivery: receipt.kind }
  }
}

/** Whoever reads why it didn't go can say that it shall. Refused words have to be changed first. */
export const canTryAgain = ({ kind }: OutboxStatus): boolean =>
  kind === "not_sent" || kind === "files_refused"

/** At the end, as if it had been sent now. A key that the service has given up is spent. */
export function triedAgain(
  outbox: Outbox,
  key: string,
  {
    now,
    shownBefore,
    newKey
  }: { readonly now: number; readonly shownBefore: number; readonly newKey: string }
): Outbox {
  const entry = outbox.find((known) => known.key === key)
  if (!entry || !canTryAgain(entry.status)) return outbox
  const isSpent = entry.status.kind === "not_sent" && entry.status.reason === "not_delivered"
  return [
    ...outbox.filter((known) => known !== entry),
    {
      ...entry,
      key: isSpent ? newKey : key,
      sentAt: now,
      firstTriedAt: now,
      seq: nextSeq(outbox),
      shownBefore,
      status: notTriedYet,
      hasWaited: true
    }
  ]
}

/** Too many that can't go: the oldest of them make room. */
export function capped(outbox: Outbox): Outbox {
  const left = outbox.filter(({ status }) => status.kind !== "accepted")
  const tooMany = left.length - MAX_OUTBOX_MESSAGES
  if (tooMany <= 0) return outbox
  const dropped = left
    .filter(({ status }) => status.kind !== "sending")
    .toSorted((one, other) => one.seq - other.seq)
    .slice(0, tooMany)
  return dropped.length === 0 ? outbox : outbox.filter((entry) => !dropped.includes(entry))
}

/** What has to outlive the page. One in delivery may still come back. */
export const toKeep = (outbox: Outbox): Outbox =>
  outbox.filter(({ status }) => status.kind !== "accepted" || status.delivery === "delivering")

/** What an earlier page has left, as it stands now. */
export const restored = (saved: Outbox, now: number): Outbox =>
  saved.flatMap((entry) => {
    const { status, sentAt, firstTriedAt } = entry
    if (now - sentAt > SAVED_FOR_MS) return []
    const isUnderWay = status.kind === "sending" || status.kind === "accepted"
    if (!isUnderWay) return entry
    const cause = status.kind === "sending" ? status.cause : null
    if (now - firstTriedAt < RETRY_WINDOW_MS) {
      return { ...entry, status: { kind: "sending", attempts: 1, cause } as const }
    }
    return { ...entry, status: { kind: "not_sent", reason: cause ?? "unavailable" } as const }
  })

/** What was left before goes before what was written since. */
export function withSaved(outbox: Outbox, saved: Outbox, now: number): Outbox {
  const known = new Set(outbox.map(({ key }) => key))
  const left = restored(
    saved.filter(({ key }) => !known.has(key)),
    now
  )
  if (left.length === 0) return outbox
  const joined = [...bySeq(left), ...bySeq(outbox)]
  return capped(Array.from(joined, (entry, at) => ({ ...entry, seq: at + 1 })))
}

const bySeq = (outbox: Outbox): Outbox => outbox.toSorted((one, other) => one.seq - other.seq)
