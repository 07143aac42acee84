/*
 * Reads, replaces and shortens the PPTX that a presentation's folder holds as base64 under one
 * fixed entry.
 */
import { strFromU8, strToU8, unzipSync, zipSync } from "fflate"
import { PRESENTATION_CANVAS_ENTRY_POINT } from "#shared/records/canvas/canvasFileNames.ts"
import { type CanvasFolder, normalizeCanvasFolder } from "#shared/records/canvas/CanvasFolder.ts"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"

/** Decks are large: records go out without theirs, and whoever shows one fetches it. */
export const withoutStoredDeck = (canvas: CanvasRecord): CanvasRecord =>
  canvas.type === "presentation" && canvas.files?.type === "zidova"
    ? { ...canvas, folder: null }
    : canvas

export function readDeck({ folder }: CanvasRecord): Buffer | undefined {
  const deck = normalizeCanvasFolder(folder)?.files[PRESENTATION_CANVAS_ENTRY_POINT]
  return deck && Buffer.from(deck.content, "base64")
}

/**
 * Copies the folder and leaves the given one as it was. The size counts the raw bytes and not the
 * base64: 3 bytes become 4 characters, and sizeBytes is 3.
 */
export const withDeck = (folder: CanvasFolder, bytes: Uint8Array): CanvasFolder => ({
  ...folder,
  files: {
    ...folder.files,
    [PRESENTATION_CANVAS_ENTRY_POINT]: {
      ...folder.files[PRESENTATION_CANVAS_ENTRY_POINT],
      content: Buffer.from(bytes).toString("base64"),
      encoding: "base64",
      sizeBytes: bytes.length
    }
  }
})

/**
 * Drops only references from the slide list: with a count of 2, places 0 and 1 stay. The slides'
 * own parts remain in the package.
 */
export function withFirstSlides(deck: Uint8Array, count: number): Uint8Array {
  const parts = unzipSync(deck)
  const path = "ppt/presentation.xml"
  let place = 0
  const presentation = strFromU8(parts[path]!).replaceAll(/<p:sldId [^>]*>/g, (slide) =>
    place++ < count ? slide : ""
  )
  return zipSync({ ...parts, [path]: strToU8(presentation) })
}
