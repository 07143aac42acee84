import type { BotDocumentBody } from "#shared/records/bots/documentBodies.ts"
import { base64ToBytes } from "../../../base/desktop-api/index.ts"

/** What is saved of a document. Null for one that has nothing to save. */
export function blobOf(body: BotDocumentBody): Blob | null {
  switch (body.kind) {
    case "markdown":
    case "csv":
    case "text":
    case "html":
      // The source of a page is a text: a browser that opens it must not run it.
      return new Blob([body.text], { type: "text/plain" })
    case "pdf":
      return new Blob([base64ToBytes(body.base64)], { type: "application/pdf" })
    case "image":
    case "file":
      return new Blob([base64ToBytes(body.base64)], { type: body.mimeType })
    default:
      return null
  }
}
