import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { getSyntheticDraftCanva } from "#shared/records/chat/getSyntheticDraftCanva.ts"
import type { ChatMessage } from "#shared/records/chat/index.ts"
import { logFailure } from "../../../base/telemetry/index.ts"

/** Tells of each document once, as soon as an answer begins to write it. */
export function createStreamedDraftCanvasReporter(
  onDraftCanvas: (canvas: CanvasRecord) => void
): (message: ChatMessage | undefined) => void {
  let reported: string | null = null
  return (message) => {
    const chunk = message?.contentChunks?.findLast(({ type }) => type === "draft_canva")
    if (!message || chunk?.type !== "draft_canva" || chunk.draftId === reported) return
    reported = chunk.draftId
    const { chatId, id: messageId, version: messageVersion } = message
    try {
      onDraftCanvas(getSyntheticDraftCanva(chunk, { chatId, messageId, messageVersion }))
    } catch (error) {
      // The answer goes on without the panel.
      logFailure("Failed to auto-open the draft canvas", error)
    }
  }
}
