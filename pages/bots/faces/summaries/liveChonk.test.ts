/*
 * Checks that live facts change only the row of their own bot, and that the very same array comes
 * back when nothing would change.
 */
import { expect, it } from "vitest"
import type { ListedKivet } from "#shared/records/bots/BotState.ts"
import { aBotState, aThread } from "../examples/botState.ts"
import { liveChonkOf, withLiveChonk } from "./liveChonk.ts"

/**
 * Starts with values the live bot contradicts: 3 waiting becomes 0, and a last activity of 1
 * becomes 7.
 */
const row = (botId: string, status = "available") =>
  ({ botId, status, waiting: 3, activity: null, lastActiveAt: 1 }) as ListedKivet

it("lays over a bot's row what the bot tells itself, and leaves a list that says it alone", () => {
  const state = aBotState({ threads: [aThread({ status: "working", updatedAt: 7 })] })
  const live = liveChonkOf(state, 10)
  const list = [row("watcher"), row("keeper")]
  const merged = withLiveChonk(list, "watcher", live)
  expect(merged).toEqual([{ ...list[0], ...live }, list[1]])
  expect(merged[0]).toMatchObject({ waiting: 0, activity: "working", lastActiveAt: 7 })
  // The spread makes a new object, so this passes only if values are compared, not references.
  expect(withLiveChonk(merged, "watcher", { ...live })).toBe(merged)
  const away = [row("watcher", "unavailable")]
  expect(withLiveChonk(away, "watcher", live)).toBe(away)
})
