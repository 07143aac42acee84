import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { useCanvaContext, useLastDraftCanvaPart } from "../../open-canvas/index.ts"

export type CanvaReference = Pick<CanvasRecord, "id" | "version">

interface MessageCanvas {
  /** Of the message. */
  readonly id: string
  readonly version: number
  /** All documents of the chat, in all their versions. */
  readonly canvas: readonly CanvasRecord[] | undefined
}

/** The document of a message that is open beside the conversation, or null. */
export function useActiveCanvaReference(message: MessageCanvas): CanvaReference | null {
  const { openCanva } = useCanvaContext()
  const hasLastDraftCanvaPart = useLastDraftCanvaPart((part) => part !== null)
  return resolveActiveCanvaReference({ ...message, openCanva, hasLastDraftCanvaPart })
}

export function resolveActiveCanvaReference({
  id,
  version,
  canvas,
  openCanva,
  hasLastDraftCanvaPart
}: MessageCanvas & {
  readonly openCanva: CanvaReference | null
  readonly hasLastDraftCanvaPart: boolean
}): CanvaReference | null {
  // What is being written takes the place beside the conversation.
  if (!openCanva || hasLastDraftCanvaPart) return null
  const isOfMessage = canvas?.some(
    (record) =>
      record.id === openCanva.id &&
      record.version === openCanva.version &&
      record.messageId === id &&
      record.messageVersion === version
  )
  return isOfMessage ? { id: openCanva.id, version: openCanva.version } : null
}
