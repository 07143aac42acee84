const MEGABYTE = 1024 * 1024

/** A deck up to here opens in the editor as it is. */
export const PRESENTATION_MAX_PPTX_BYTES = 25 * MEGABYTE

/** Of decks in the service's file store. */
export interface PresentationDeckLimits {
  readonly maxEditablePptxBytes: number
  /** Above it a deck can only be downloaded. */
  readonly maxReadOnlyPptxBytes: number
}

export const PRESENTATION_DECK_LIMITS: PresentationDeckLimits = {
  maxEditablePptxBytes: 50 * MEGABYTE,
  maxReadOnlyPptxBytes: 100 * MEGABYTE
}
