/*
 * Checks two pure choices without rendering anything: which presentation counts as the latest, and
 * whether the open document belongs to a message.
 */
import { expect, it } from "vitest"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { resolveActiveCanvaReference } from "./activeCanvaReference.ts"
import { getLatestPresentationId } from "./getLatestPresentationId.ts"

/**
 * `day` is a day of January 2026, so a higher one means begun later.
 */
const aCanvas = (id: string, turn: number, day: number, type = "presentation") => ({
  id,
  type,
  turn,
  createdAt: new Date(2026, 0, day)
})

// In the second case both reach turn 5, but "a" has an older version of day 1, so "b" of day 2 was
// begun later, despite the day 9 in the list.
it.each([
  {
    when: "a newer version counts",
    canvas: [aCanvas("a", 2, 1), aCanvas("b", 3, 2), aCanvas("a", 5, 3)],
    id: "a"
  },
  {
    when: "the later one of a turn",
    canvas: [aCanvas("a", 5, 9), aCanvas("b", 5, 2), aCanvas("a", 2, 1)],
    id: "b"
  },
  { when: "the first of two alike", canvas: [aCanvas("a", 5, 1), aCanvas("b", 5, 1)], id: "a" },
  { when: "there are only tables", canvas: [aCanvas("a", 5, 1, "spreadsheet")], id: null },
  { when: "there is nothing", canvas: undefined, id: null }
])("finds the latest presentation: $when", ({ canvas, id }) => {
  expect(getLatestPresentationId(canvas)).toBe(id)
})

it("marks the open document in the message that made this version", () => {
  const record = { id: "plan", version: 2, messageId: "m", messageVersion: 1 } as CanvasRecord
  const place = { canvas: [record], openCanva: { id: "plan", version: 2 } }
  const find = (id: string, hasLastDraftCanvaPart = false) =>
    resolveActiveCanvaReference({ ...place, id, version: 1, hasLastDraftCanvaPart })
  expect(find("m")).toEqual({ id: "plan", version: 2 })
  // The same message finds nothing once a draft is being written.
  expect([find("other"), find("m", true)]).toEqual([null, null])
})
