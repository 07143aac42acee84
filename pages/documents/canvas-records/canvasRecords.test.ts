/*
 * Checks the rules by which stored documents become something to show: unwrapping fenced text,
 * fingerprints, action lookup, size tiers and load states of decks, and the bytes of workbooks.
 * Most deck cases start from one shared record that has stored files but no folder yet, and vary a
 * single property of it. Where a change must be refused, the tests compare by identity, so an
 * equal copy would fail too.
 */
import { describe, expect, it } from "vitest"
import { PRESENTATION_CANVAS_ENTRY_POINT } from "#shared/records/canvas/canvasFileNames.ts"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import {
  PRESENTATION_DECK_LIMITS,
  PRESENTATION_MAX_PPTX_BYTES
} from "#shared/records/canvas/deckLimits.ts"
import { getAction } from "./canvasActions.ts"
import { updateSpreadsheetWorkbookBase64 } from "./folderBytes.ts"
import { getCanvaContent } from "./getCanvaContent.ts"
import { hashPresentationCanvasContent } from "./hashPresentationCanvasContent.ts"
import { getPresentationCanvasLoadState, getPresentationDeckTier } from "./presentationDeck.ts"
import {
  applyPresentationCanvasFolder,
  applyPresentationCanvasHydration,
  getCanvasFilesRef
} from "./presentationDeckReads.ts"

const limits = PRESENTATION_DECK_LIMITS
const files = (size: number) => ({ type: "zidova", size })
const folder = {
  kind: "presentation",
  entryPoint: PRESENTATION_CANVAS_ENTRY_POINT,
  files: { [PRESENTATION_CANVAS_ENTRY_POINT]: { content: "UEsDBA==", encoding: "base64" } }
} as const
/**
 * It has no folder, which stands for a deck whose bytes have not been read yet. Its 8 bytes are
 * far from the tier limits, so size plays no part unless a test replaces the files.
 */
const deck = {
  id: "pitch",
  chatId: "talk",
  version: 4,
  type: "presentation",
  files: files(8)
} as CanvasRecord

describe("what a document shows", () => {
  // Rows without their own expectation default to the trimmed content: a fence is taken off only
  // if it is closed, has something in it and is the only one.
  it.each([
    {
      means: "a fence around all",
      content: "```py\nprint(1)\n```",
      shown: "print(1)",
      language: "py"
    },
    { means: "a fence without a language", content: "\n```\na\n```\n", shown: "a" },
    { means: "two fences", content: "```js\na\n```\ntext\n```js\nb\n```" },
    { means: "an empty fence", content: "```js\n\n```" },
    { means: "a fence that never closes", content: "```js\na" }
  ])("$means", ({ content, shown = content.trim(), language }) => {
    // toEqual treats an undefined property like an absent one, so rows without a language pass
    // either way.
    expect(getCanvaContent({ type: "code", content, options: null })).toEqual({
      content: shown,
      language
    })
  })

  it("is in the language that the service names, if it is code", () => {
    const content = "```py\nprint(1)\n```"
    const options = { language: "ruby" }
    // The named language wins over the fence's own "py".
    expect(getCanvaContent({ type: "code", content, options }).language).toBe("ruby")
    expect(getCanvaContent({ type: "table", content, options }).language).toBeUndefined()
  })
})

it("gives contents the fingerprints that are stored beside decks", () => {
  // These are literals because stored fingerprints have to keep matching: a change to the hash
  // that still tells contents apart must fail here. The part before the colon matches the length,
  // 3 for "abc" and 0 for empty text.
  expect(hashPresentationCanvasContent("abc")).toBe("3:1dtlchkfkb1")
  expect(hashPresentationCanvasContent("abd")).toBe("3:1daj0mca5bx")
  expect(hashPresentationCanvasContent("")).toBe("0:wvjl67o803")
})

it("gives an option without an icon that of its action", () => {
  expect(getAction("shorter")).toEqual({ id: "shorter", icon: getAction("length")?.icon })
  expect(getAction("toString")).toBeUndefined()
})

// Each limit is inclusive: a deck of exactly maxEditablePptxBytes is still "large", and one byte
// more makes it "read-only". The reported maximum is the editable limit for the first two tiers
// and the read-only limit for the others.
it.each([
  { size: PRESENTATION_MAX_PPTX_BYTES, tier: "standard", max: limits.maxEditablePptxBytes },
  { size: limits.maxEditablePptxBytes, tier: "large", max: limits.maxEditablePptxBytes },
  { size: limits.maxEditablePptxBytes + 1, tier: "read-only", max: limits.maxReadOnlyPptxBytes },
  { size: limits.maxReadOnlyPptxBytes + 1, tier: "download-only", max: limits.maxReadOnlyPptxBytes }
])("a stored deck of $size bytes is $tier", ({ size, tier, max }) => {
  expect(getPresentationDeckTier({ ...deck, files: files(size) }, limits)).toEqual({
    tier,
    maxPptxBytes: max
  })
})

it("says how far a deck has come", () => {
  const state = (query?: { isPending: boolean; isFetching: boolean }, isGenerating = false) =>
    getPresentationCanvasLoadState({ canvas: deck, limits, query, isGenerating })
  // A query, once there is one, decides alone: after it has settled without a folder the state is
  // "error", even while the deck is being generated. Only without a query does isGenerating make
  // the difference between "loading" and "error".
  expect(state({ isPending: false, isFetching: true })).toBe("loading")
  expect(state({ isPending: false, isFetching: false }, true)).toBe("error")
  expect(state(undefined, true)).toBe("loading")
  expect(state()).toBe("error")
  const tooLarge = { ...deck, files: files(limits.maxReadOnlyPptxBytes + 1) }
  const place = { limits, isGenerating: false }
  expect(getPresentationCanvasLoadState({ ...place, canvas: tooLarge })).toBe("too_large")
  // A folder that is already there outweighs the size, so the same oversized deck is "ready".
  expect(getPresentationCanvasLoadState({ ...place, canvas: { ...tooLarge, folder } })).toBe(
    "ready"
  )
})

it("takes a deck only for the version and the files that it was asked for", () => {
  const read = {
    canvasId: "pitch",
    chatId: "talk",
    version: 4,
    filesRef: getCanvasFilesRef(deck.files),
    folder
  }
  expect(applyPresentationCanvasFolder(deck, read).folder).toBe(folder)
  // A read that names another version or other files leaves the very same record, so a late answer
  // cannot replace newer contents.
  expect(applyPresentationCanvasFolder(deck, { ...read, version: 3 })).toBe(deck)
  expect(applyPresentationCanvasFolder(deck, { ...read, filesRef: "other" })).toBe(deck)
  const hydrated = { ...deck, title: "Pitch", folder }
  expect(applyPresentationCanvasHydration(deck, hydrated)).toEqual(hydrated)
  // A record that has its folder is not hydrated again, so the later title is ignored.
  expect(applyPresentationCanvasHydration(hydrated, { ...hydrated, title: "Late" })).toBe(hydrated)
})

it("keeps what a workbook's file had, but for its bytes", () => {
  const sheet = { kind: "spreadsheet", entryPoint: "a.xlsx" }
  const update = (mode?: number) => {
    const file = { content: "", ...(mode !== undefined && { mode }) }
    const updated = updateSpreadsheetWorkbookBase64({
      folder: { ...sheet, files: { "a.xlsx": file } },
      workbookBase64: "UEsD\nBA"
    })
    return updated.files["a.xlsx"]
  }
  // The line break goes and "UEsDBA" is padded to 8 characters, which makes 8 * 3 / 4 - 2 = 4
  // bytes.
  expect(update(0o600)).toMatchObject({ mode: 0o600, content: "UEsDBA==", sizeBytes: 4 })
  expect(update()?.mode).toBe(0o644)
})
