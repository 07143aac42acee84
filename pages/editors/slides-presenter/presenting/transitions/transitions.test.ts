/*
 * Checks that a plan is empty whenever nothing should move, and that a soft reveal has its bends
 * in the right places.
 */
import { expect, it } from "vitest"
import type { SlideTransition } from "#engines/presentation/index.ts"
import { planSlideTransition } from "./planSlideTransition.ts"
import { revealStops } from "./revealStops.ts"

const fade: SlideTransition = {
  kind: "fade",
  throughBlack: false,
  durationMs: 700,
  advanceOnClick: true
}

it.each([
  { when: "there is none", transition: null, reducedMotion: false },
  { when: "it takes no time", transition: { ...fade, durationMs: 0 }, reducedMotion: false },
  { when: "people want no motion", transition: fade, reducedMotion: true }
])("nothing moves when $when", ({ transition, reducedMotion }) => {
  expect(planSlideTransition(transition, { reducedMotion })).toEqual({ durationMs: 0, tracks: [] })
})

it("shows a slide softly around its middle", () => {
  // The edge at distance 2 is 2 wide, so it fades between distances 1 and 3: opacity is 1 from 4
  // to 6 and reaches 0 at 2 and 8.
  const stops = revealStops(0, 10, 5, { at: 2, soft: 2 })
  expect(stops.map(({ at, opacity }) => [at, opacity])).toEqual([
    [0, 0],
    [2, 0],
    [4, 1],
    [5, 1],
    [6, 1],
    [8, 0],
    [10, 0]
  ])
})
