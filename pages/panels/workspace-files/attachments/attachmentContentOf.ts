/*
 * Sorts an attachment into one of three tagged results that say how to show it. The name alone
 * picks the viewer; the bytes are examined only when that viewer does not read bytes.
 */
import { decodeText, type DecodedText } from "#shared/helpers/text-encoding/decodeText.ts"
import { bytesToBase64 } from "../../../base/desktop-api/index.ts"
import { chooseFileViewer } from "../viewers/chooseFileViewer.ts"
import type { BytesViewer } from "../viewers/FileViewer.ts"

export type AttachmentContent =
  | { readonly _tag: "Bytes"; readonly preview: BytesViewer; readonly base64: string }
  | ({ readonly _tag: "Text" } & DecodedText)
  | { readonly _tag: "Unsupported" }

/** What can be shown of the bytes. A name that promises more than text is believed. */
export function attachmentContentOf(
  name: string,
  bytes: Uint8Array<ArrayBuffer>
): AttachmentContent {
  const viewer = chooseFileViewer(name)
  if (viewer.reads === "bytes") {
    return { _tag: "Bytes", preview: viewer, base64: bytesToBase64(bytes) }
  }
  // Bytes that do not decode end as Unsupported: `plan.txt` with 65, 0, 66 does.
  const decoded = decodeText(bytes, true)
  return decoded ? { _tag: "Text", ...decoded } : { _tag: "Unsupported" }
}
