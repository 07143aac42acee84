/*
 * Tests how comments are matched to one version of a canvas, and which version a new comment on a
 * presentation gets. Merging and finding are checked on a plain list, the presentation with a
 * controller whose flush gives a fixed result.
 */
import { expect, it } from "vitest"
import type { ReviewComment } from "../../composer/index.ts"
import type { PresentationSaveResult } from "../flush/canvaEditors.ts"
import { getCommentsForCanvas, mergeCanvasCommentsForTarget } from "./canvasComments.ts"
import { getPresentationAnnotationTarget } from "./getPresentationAnnotationTarget.ts"

const aComment = (id: string, canvaVersion: number): ReviewComment => ({
  id,
  type: "canvas",
  instruction: "Shorter",
  anchor: { type: "text", selectedText: "long", textBefore: "", textAfter: "" },
  source: { type: "canvas", canvaId: "plan", canvaType: "text", canvaVersion }
})

/**
 * The later source replaces the canvas source from the spread, so this comment has no version to
 * match.
 */
const onWebPage: ReviewComment = {
  ...aComment("page", 3),
  type: "comment",
  source: { type: "url", url: "https://dairy.example/" }
}

it("changes the comments of one version, and no others", () => {
  const currentComments = [aComment("a", 3), aComment("b", 2), onWebPage]
  const merged = mergeCanvasCommentsForTarget({
    currentComments,
    comments: [aComment("c", 2), aComment("d", 3), aComment("e", 3)],
    commentTarget: { canvaId: "plan", canvaVersion: 3 }
  })
  // "a" is replaced by "d" and "e", which go to the end. "b" and the web page stay, and "c" is
  // ignored because it is for version 2.
  expect(merged.map(({ id }) => id)).toEqual(["b", "page", "d", "e"])
  const find = (
    canvaId: string,
    canvaVersion?: number,
    anchorType: "text" | "spreadsheet" = "text"
  ) => getCommentsForCanvas({ anchorType, canvaId, canvaVersion, comments: merged }).length
  expect([find("plan", 3), find("plan", 2), find("plan", 3, "spreadsheet")]).toEqual([2, 1, 0])
  // Without a canvas id or a version nothing is found.
  expect([find("", 3), find("plan")]).toEqual([0, 0])
})

const saved: PresentationSaveResult = { status: "saved", canvas: { id: "deck", version: 2 } }

it.each([
  { when: "there are no changes", isDirty: false, result: saved, version: 1 },
  { when: "changes are saved", isDirty: true, result: saved, version: 2 },
  {
    when: "they can't be saved",
    isDirty: true,
    result: { status: "failed", code: "unavailable" } as const,
    version: null
  }
])("anchors a comment on a presentation to what is seen when $when", async (deck) => {
  // The unchanged deck also gets a flush result with version 2, so its expected 1 shows that this
  // result is not used.
  const target = await getPresentationAnnotationTarget(
    { id: "deck", version: 1 },
    { isDirty: () => deck.isDirty, flush: async () => deck.result }
  )
  // Null passes through the && and is then the expected target.
  expect(target).toEqual(deck.version && { canvaId: "deck", canvaVersion: deck.version })
})
