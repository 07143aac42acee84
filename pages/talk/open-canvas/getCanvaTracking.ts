import type { TelemetryFields } from "#shared/desktop/telemetry/rpc.ts"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"

/** Names a version of a document, and the message that made it, in usage events. */
export const getCanvaTracking = ({
  id,
  version,
  type,
  chatId,
  messageId,
  messageVersion
}: CanvasRecord): TelemetryFields => ({
  chat_id: chatId,
  ...(messageId !== null && { message_id: messageId }),
  ...(messageVersion !== null && { message_version: messageVersion }),
  canva_id: id,
  canva_version: version,
  canva_type: type
})
