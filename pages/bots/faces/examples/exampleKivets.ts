/*
 * Supplies listed bots for examples: a builder with defaults, a fixed set that covers different
 * states, and a list made of them. The set is built once, when the module loads, so its times of
 * last activity date from then.
 */
import { OSKA_BOT_ID } from "#shared/records/bots/botIds.ts"
import type { ListedKivet } from "#shared/records/bots/BotState.ts"
import type { KivetList } from "#shared/service/bots/kivets.ts"

const nobodyWaits = { questions: 0, approvals: 0, setup: 0, plugins: 0, connect: 0, projects: 0 }

/**
 * The total and the counts by kind are separate fields, and changing one leaves the other alone.
 * An example that waits must set both, as Oska does with 2 and 2 questions.
 */
export const aKivet = (change: Partial<ListedKivet> = {}): ListedKivet => ({
  botId: "market-watcher",
  name: "Market watcher",
  role: "Watches prices",
  hireStatus: "active",
  status: "available",
  waiting: 0,
  waitingByKind: nobodyWaits,
  activity: null,
  lastActiveAt: Date.now(),
  didntReply: false,
  avatarSeed: 0,
  ...change
})

/** One in each state. */
export const exampleKivets: readonly ListedKivet[] = [
  aKivet({
    botId: OSKA_BOT_ID,
    name: "Oska",
    role: "Your chief",
    waiting: 2,
    waitingByKind: { ...nobodyWaits, questions: 2 }
  }),
  aKivet({ activity: "working" }),
  aKivet({ botId: "post", name: "Posty", role: "Reads the mail" }),
  aKivet({ botId: "shop", name: "Shopkeeper", role: "Looks after the shop", lastActiveAt: 0 }),
  aKivet({ botId: "books", name: "Tally", role: "Collects invoices", activity: "blocked" }),
  aKivet({ botId: "new", name: "Wren", role: "Plans trips", hireStatus: "draft" }),
  aKivet({ botId: "gone", name: "Robin", role: "Collects news", status: "unavailable" }),
  aKivet({ botId: "silent", name: "Sage", role: "Reads and sums up", didntReply: true })
]

/**
 * The array is copied, so sorting or adding to the result leaves the examples as they were.
 */
export const aKivetList = (
  kivets: readonly ListedKivet[] = exampleKivets,
  maxKivets = 12
): KivetList => ({ kivets: [...kivets], maxKivets })
