/*
 * Posts one document to the renderer's frame under a fresh request id and records the preview in
 * telemetry. The renderer's contentRendered or contentFailed names that id again, so a late answer
 * can be told from the current one.
 */
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { track } from "../../base/telemetry/index.ts"
import type { RenderMessage } from "./messages.ts"

/** Hands a document to the renderer at an address, and gives the id that the answer will name. */
export function sendCanvaToRenderer(
  frame: HTMLIFrameElement | null,
  rendererUrl: string,
  canvas: CanvasRecord
): string {
  const { id, version, chatId, messageId, messageVersion } = canvas
  const { type, identifier, content, folder } = canvas
  const message: RenderMessage = {
    type: "renderContent",
    requestId: crypto.randomUUID(),
    data: { type, identifier, content, folder }
  }
  track(TrackingEventName.CANVA_RENDER_PREVIEW, {
    chat_id: chatId,
    ...(messageId !== null && { message_id: messageId }),
    ...(messageVersion !== null && { message_version: messageVersion }),
    canva_type: type,
    canva_id: id,
    canva_version: version
  })
  // The target origin keeps the document from a frame that shows another site. Without a window
  // nothing is sent, yet the id still comes back.
  frame?.contentWindow?.postMessage(message, new URL(rendererUrl).origin)
  return message.requestId
}
