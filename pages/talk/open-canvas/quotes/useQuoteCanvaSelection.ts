import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { track } from "../../../base/telemetry/index.ts"
import { useChatInput } from "../../composer/index.ts"
import { getCanvaTracking } from "../getCanvaTracking.ts"
import { useCanvaContext } from "../open/CanvaContext.ts"

export interface QuotableSelection {
  /** What the selection belongs to. Absent where that is no document. */
  readonly canva?: CanvasRecord | undefined
  /** Asked when it is wanted: to follow a selection key by key would cost more than a key may. */
  readonly readPlainContent: () => string
  readonly onResetSelection: () => void
}

/** Takes what is selected into the composer, to ask about it. */
export function useQuoteCanvaSelection({
  canva,
  readPlainContent,
  onResetSelection
}: QuotableSelection): () => void {
  const composer = useChatInput()
  const { setQuote } = useCanvaContext()
  return () => {
    const quotedPlainContent = readPlainContent()
    if (canva) {
      setQuote({ canvaId: canva.id, canvaVersion: canva.version, content: quotedPlainContent })
    } else {
      composer.current?.setValues({ quote: quotedPlainContent })
    }
    onResetSelection()
    if (canva) trackQuote(canva, quotedPlainContent)
    composer.current?.focus("end")
  }
}

const trackQuote = (canva: CanvasRecord, { length }: string): void =>
  track(TrackingEventName.CANVA_QUOTE_ADDED, {
    ...getCanvaTracking(canva),
    quote_length: length
  })
