/*
 * Defines one benchmark per entrance effect, each counting the frames missed in a browser page and
 * holding them to a limit.
 */
import type { Page } from "playwright"
import { openBenchPage } from "#scripts/benchPage.ts"
import type { Bench } from "#scripts/measure.ts"

/**
 * Keeps the promise, not the page, so all measurements share one page even if they ask before it
 * is open.
 */
let opened: Promise<Page> | undefined
const openPage = () =>
  (opened ??= openBenchPage("editors/slides-presenter/bench/index.html", {
    width: 1920,
    height: 1080
  }))

const effects = [
  { shapes: "fade in", effect: `{ kind: "fade" }`, limit: 5 },
  { shapes: "fly in", effect: `{ kind: "fly", edge: "left" }`, limit: 5 },
  { shapes: "are wiped in", effect: `{ kind: "wipe", edge: "left" }`, limit: 35 }
]

export default effects.map(({ shapes, effect, limit }) => ({
  name: `frames missed of 60 while shapes ${shapes} at 1920 by 1080`,
  // The effect is pasted in as source text, so it must be a valid JavaScript expression.
  measure: async () => (await openPage()).evaluate<number>(`countMissedFrames(${effect})`),
  unit: "frames",
  limit,
  runs: 3
})) satisfies Bench[]
