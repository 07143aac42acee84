import type { BotStateView } from "#shared/records/bots/BotState.ts"
import type { BotThread } from "#shared/records/bots/BotThread.ts"

/** By its id or its handle: addresses have either. */
export const findThread = (
  { orchestrator, threads }: Pick<BotStateView, "orchestrator" | "threads">,
  reference: unknown
): BotThread | null =>
  [orchestrator, ...threads].find(({ id, handle }) => reference === id || reference === handle) ??
  null
