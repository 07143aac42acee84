import type { SendReceipt } from "#shared/records/bots/userMessages.ts"
import type { SendOutcome } from "./outbox.ts"

const FOLLOW_DELIVERY_MS = 5 * 60_000
/** The service has held such a call: it may be asked again at once. */
const FOLLOW_DELIVERY_MIN_WAIT_MS = 2000
const FOLLOW_DELIVERY_PAUSE_MS = 5000

/** Asks until a message that is on its way has arrived or come back. Null when that stays unknown. */
export async function followDelivery(
  resend: () => Promise<SendOutcome>,
  {
    isActive,
    now,
    sleep
  }: {
    readonly isActive: () => boolean
    readonly now: () => number
    readonly sleep: (ms: number) => Promise<void>
  }
): Promise<SendReceipt | null> {
  const end = now() + FOLLOW_DELIVERY_MS
  while (isActive() && now() < end) {
    const askedAt = now()
    const outcome = await resend()
    if (outcome.kind === "failed" && outcome.failure.kind !== "passing") return null
    if (outcome.kind === "receipt") {
      if (outcome.receipt.kind !== "delivering") return outcome.receipt
      if (now() - askedAt >= FOLLOW_DELIVERY_MIN_WAIT_MS) continue
    }
    await sleep(FOLLOW_DELIVERY_PAUSE_MS)
  }
  return null
}
