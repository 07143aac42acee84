/*
 * Runs rounds of kills, four at once, and checks that each has reported, since a missing round
 * would otherwise pass for one without mixed folders.
 */
import { expect, it } from "vitest"
import { type KilledRound, killMany } from "./fixtures/kills/killRounds.ts"

/** `fixtures/kills/killMany.ts` does so a thousand times. */
const TIMES = 30

it("leaves every folder whole, old or new, wherever the app or the files layer is killed", async () => {
  const rounds: KilledRound[] = []
  await killMany({ times: TIMES, atOnce: 4, onRound: (round) => rounds.push(round) })
  expect(rounds).toHaveLength(TIMES)
  expect(rounds.filter(({ state }) => state === "mixed")).toEqual([])
}, 600_000)
