/*
 * Sorts a presentation into a tier by the size of its pptx, and works out from that tier and the
 * state of its query what a view can show. The size comes from the loaded folder if there is one,
 * otherwise from the file record, so a tier is known before any bytes arrive. The load state asks
 * for the tier only while the deck is absent.
 */
import { isPresentationCanvasFolder } from "#shared/records/canvas/CanvasFolder.ts"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import {
  PRESENTATION_MAX_PPTX_BYTES,
  type PresentationDeckLimits
} from "#shared/records/canvas/deckLimits.ts"
import { getBase64DecodedByteLength, getPresentationPptxBase64 } from "./folderBytes.ts"

export interface PresentationDeckTier {
  readonly tier: "standard" | "large" | "read-only" | "download-only"
  /** What a deck of this tier may grow to. */
  readonly maxPptxBytes: number
}

type Deck = Pick<CanvasRecord, "type" | "files" | "folder">

/** What can be done with a deck of this size. */
export function getPresentationDeckTier(
  { type, files, folder }: Deck,
  { maxEditablePptxBytes, maxReadOnlyPptxBytes }: PresentationDeckLimits
): PresentationDeckTier {
  if (type !== "presentation" || files?.type !== "zidova") {
    return { tier: "standard", maxPptxBytes: PRESENTATION_MAX_PPTX_BYTES }
  }
  const pptx = getPresentationPptxBase64(folder)
  // Bytes at hand count before the recorded size; with neither, the size is 0 and the deck is
  // standard.
  const size = pptx === undefined ? (files.size ?? 0) : getBase64DecodedByteLength(pptx)
  if (size <= PRESENTATION_MAX_PPTX_BYTES) {
    return { tier: "standard", maxPptxBytes: maxEditablePptxBytes }
  }
  // Past the standard limit, with an editable limit of 50 and a read-only one of 100, a size of 50
  // is large, 80 is read-only and 101 is download-only.
  if (size <= maxEditablePptxBytes) return { tier: "large", maxPptxBytes: maxEditablePptxBytes }
  const tier = size <= maxReadOnlyPptxBytes ? "read-only" : "download-only"
  return { tier, maxPptxBytes: maxReadOnlyPptxBytes }
}

export const isPresentationCanvasDownloadOnly = (
  canvas: Deck,
  limits: PresentationDeckLimits
): boolean => getPresentationDeckTier(canvas, limits).tier === "download-only"

export type PresentationLoadState = "ready" | "too_large" | "loading" | "error"

/** What is known of the question for the deck, if it was asked. */
export interface DeckQuery {
  readonly isPending: boolean
  readonly isFetching: boolean
}

export function getPresentationCanvasLoadState({
  canvas,
  limits,
  query,
  isGenerating
}: {
  readonly canvas: Deck
  readonly limits: PresentationDeckLimits
  readonly query?: DeckQuery | undefined
  /** The answer that makes the deck is still being written. */
  readonly isGenerating: boolean
}): PresentationLoadState {
  // This comes before the size check, so a deck that is already loaded is ready whatever its size.
  if (canvas.type !== "presentation" || isPresentationCanvasFolder(canvas.folder)) return "ready"
  if (isPresentationCanvasDownloadOnly(canvas, limits)) return "too_large"
  // A query outranks `isGenerating`: once it has settled and the folder is still absent, the state
  // is an error even during generation.
  const isComing = query ? query.isPending || query.isFetching : isGenerating
  return isComing ? "loading" : "error"
}
