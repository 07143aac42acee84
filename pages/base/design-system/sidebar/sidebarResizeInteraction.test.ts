/*
 * Runs lists of actions through the reducer, from idle, and compares the phase after the last one.
 * No pointer or timer takes part.
 */
import { expect, it } from "vitest"
import {
  SIDEBAR_RESIZE_IDLE,
  sidebarResizeInteractionReducer,
  type SidebarResizeAction
} from "./sidebarResizeInteraction.ts"

/**
 * 0.6 of the minimum width of 240: 100 is below it, while 200, 272 and 300 are not.
 */
const collapseWidth = 144
const press = (open: boolean, requestedWidth: number): SidebarResizeAction => ({
  type: "start",
  open,
  requestedWidth,
  collapseWidth
})
const move = (requestedWidth: number): SidebarResizeAction => ({
  type: "move",
  requestedWidth,
  collapseWidth
})
const endSnap: SidebarResizeAction = {
  type: "finish-snapping-open",
  requestedWidth: 300,
  collapseWidth
}

// In the fourth case 100 gives "magnetic" and 300 "snapping-open"; the end of the snap makes it
// "live", and the move to 310 keeps it so.
it.each([
  { drag: "an open sidebar wider", actions: [press(true, 272), move(300)], phase: "live" },
  { drag: "it near its outer edge", actions: [press(true, 272), move(100)], phase: "magnetic" },
  {
    drag: "it away from there again",
    actions: [press(true, 272), move(100), move(300)],
    phase: "snapping-open"
  },
  {
    drag: "on until it has reached the pointer",
    actions: [press(true, 272), move(100), move(300), endSnap, move(310)],
    phase: "live"
  },
  { drag: "a closed one open", actions: [press(false, 200)], phase: "snapping-open" },
  { drag: "and let go", actions: [press(true, 272), { type: "finish" } as const], phase: "idle" }
])("is $phase when people drag $drag", ({ actions, phase }) => {
  expect(actions.reduce(sidebarResizeInteractionReducer, SIDEBAR_RESIZE_IDLE).phase).toBe(phase)
})
