import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"

/** A passage of one version of a document, in the composer. */
export interface CanvaQuote {
  readonly canvaId: string
  readonly canvaVersion: number
  readonly content: string
}

interface QuoteState {
  /** Of the quote that somebody has taken out of the composer last. */
  readonly dismissedQuoteKey: string | null
  readonly openCanva: Pick<CanvasRecord, "id" | "version"> | null
  readonly quote: CanvaQuote | null
}

export interface QuoteResolution {
  /** The quote, if it is one of the open document. */
  readonly activeQuote: CanvaQuote | null
  readonly quoteKey: string | null
  /** What the composer shows. */
  readonly visibleQuote: CanvaQuote | null
  /** Another quote has come. */
  readonly shouldClearDismissedQuote: boolean
}

/** Without its document beside it, nobody would know where a passage comes from. */
export function resolveActiveCanvaQuote({
  dismissedQuoteKey,
  openCanva,
  quote
}: QuoteState): QuoteResolution {
  const isOfOpenCanva =
    quote?.canvaId === openCanva?.id && quote?.canvaVersion === openCanva?.version
  const activeQuote = isOfOpenCanva ? quote : null
  const quoteKey = activeQuote && getCanvaQuoteKey(activeQuote)
  const isDismissed = quoteKey === dismissedQuoteKey
  return {
    activeQuote,
    quoteKey,
    visibleQuote: isDismissed ? null : activeQuote,
    shouldClearDismissedQuote: dismissedQuoteKey !== null && quoteKey !== null && !isDismissed
  }
}

/** The same for the same passage of the same version. */
export const getCanvaQuoteKey = ({ canvaId, canvaVersion, content }: CanvaQuote): string =>
  JSON.stringify([canvaId, canvaVersion, content])
