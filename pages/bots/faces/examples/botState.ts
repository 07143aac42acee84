/*
 * Builds a thread and a bot's state from complete defaults. The given change is spread last, so a
 * test names only the fields it is about; an array in it replaces the default one whole.
 */
import type { BotStateView } from "#shared/records/bots/BotState.ts"
import type { BotThread } from "#shared/records/bots/BotThread.ts"

export const aThread = (change: Partial<BotThread> = {}): BotThread => ({
  id: "thread",
  title: "Prices of fish",
  handle: "prices-of-fish",
  placement: "remote",
  kind: "worker",
  status: "idle",
  updatedAt: 0,
  ...change
})

export const aBotState = (change: Partial<BotStateView> = {}): BotStateView => ({
  botName: "Market watcher",
  hireStatus: "active",
  orchestrator: aThread({ id: "orchestrator", handle: "orchestrator", role: "orchestrator" }),
  threads: [],
  inbox: [],
  schedules: [],
  triggers: [],
  clients: [],
  ...change
})
