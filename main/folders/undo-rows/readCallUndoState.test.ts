/*
 * Checks in one table how the change sets of a call combine into a single state, and which end is
 * given as the reason it can't be undone.
 */
import { expect, it } from "vitest"
import type { FiledUndo } from "./FiledUndo.ts"
import { readCallEnd, readCallUndoState } from "./readCallUndoState.ts"

type Ends = readonly Pick<FiledUndo, "undoing" | "end">[]

const undone = { end: { state: "undone" } } as const
const expired = { end: { state: "expired" } } as const
const damaged = { end: { state: "unavailable", reason: "recordsDamaged" } } as const

// Cases without an end expect null from readCallEnd. That includes the empty list: its state is
// unavailable, but no change set is there to carry an end. In the last case unavailable wins
// although expired stands first, so the order of the change sets doesn't decide.
it.each<{ when: string; changeSets: Ends; state: object; end?: object }>([
  { when: "nothing was filed", changeSets: [], state: damaged.end },
  { when: "nobody has undone it", changeSets: [{}, {}], state: { state: "undoable" } },
  {
    when: "an undo has begun and not ended",
    changeSets: [{}, { undoing: true }],
    state: { state: "undoable", reason: "undoStopped" }
  },
  {
    when: "an undo was stopped between two change sets",
    changeSets: [{}, { undoing: false, ...undone }],
    state: { state: "undoable" }
  },
  { when: "all of it is undone", changeSets: [undone, undone], state: undone.end },
  {
    when: "a part of it has expired",
    changeSets: [undone, {}, expired],
    state: expired.end,
    end: expired.end
  },
  {
    when: "a part of it can't come back",
    changeSets: [expired, damaged, {}],
    state: damaged.end,
    end: damaged.end
  }
])("tells of a call when $when", ({ changeSets, state, end = null }) => {
  expect(readCallUndoState(changeSets)).toEqual(state)
  expect(readCallEnd(changeSets)).toEqual(end)
})
