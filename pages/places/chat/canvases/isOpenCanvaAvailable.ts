import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { isSameCanvasVersion } from "#shared/records/canvas/isSameCanvasVersion.ts"
import type { ChatMessage } from "#shared/records/chat/index.ts"

type CanvasVersion = Pick<CanvasRecord, "id" | "version">

export interface OpenCanvaPlace {
  readonly openCanva: CanvasVersion | null
  /** All documents of the chat, in all their versions. */
  readonly canvas: readonly CanvasVersion[]
  readonly messages: readonly Pick<ChatMessage, "contentChunks">[]
}

/** Whether the chat still has what stands beside it. A draft goes with the answer that has written it. */
export function isOpenCanvaAvailable({ openCanva, canvas, messages }: OpenCanvaPlace): boolean {
  if (!openCanva) return true
  const { id } = openCanva
  if (canvas.some((known) => isSameCanvasVersion(known, openCanva))) return true
  const chunks = messages.at(-1)?.contentChunks ?? []
  return chunks.some((chunk) => chunk.type === "draft_canva" && chunk.draftId === id)
}
