/*
 * Moves file content between three forms: a File into a base64 data URL, a data URL back into a
 * Blob, and a blob URL into a named File. The first two reject or throw when something goes wrong.
 * The last gives a fetch or build failure back as a tagged value, so its callers have to look at
 * `_tag`.
 */
import { messageOf } from "#shared/helpers/values/messageOf.ts"
import { preprocessFile } from "../conversion/preprocessFile.ts"

/** As a data URL. */
export async function fileToBase64(file: File): Promise<string> {
  const processed = await preprocessFile(file)
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.addEventListener("load", () => {
      if (typeof reader.result === "string") resolve(reader.result)
      else reject(new Error("FileReader result is not a string"))
    })
    reader.addEventListener("error", () => reject(reader.error ?? new Error("FileReader error")))
    reader.readAsDataURL(processed)
  })
}

export function base64DataUrlToBlob(dataUrl: string): Blob {
  // For "data:text/plain;base64,aGk=" the payload is "aGk=", the type "text/plain" and the bytes
  // 104 and 105. Without a comma the payload is empty, and so is the Blob.
  const [head = "", payload = ""] = dataUrl.split(",")
  const type = /^data:(.*);base64$/.exec(head)?.[1] ?? ""
  return new Blob([Uint8Array.from(atob(payload), (char) => char.charCodeAt(0))], { type })
}

export type BlobUrlFile =
  | { readonly _tag: "file_upload_success"; readonly file: File }
  | {
      readonly _tag: "file_upload_error"
      readonly error:
        | { readonly type: "file url fetch error"; readonly payload: unknown }
        | { readonly type: "file construction error"; readonly message: string }
    }

/** The file behind an address that this page has made. */
export async function getFileFromBlobUrl(
  blobUrl: string,
  name: string,
  mimeType: string
): Promise<BlobUrlFile> {
  try {
    const response = await fetch(blobUrl)
    if (!response.ok) {
      // A body that is not JSON throws here, and the result is then a "file construction error".
      const payload: unknown = await response.json()
      return { _tag: "file_upload_error", error: { type: "file url fetch error", payload } }
    }
    const file = new File([await response.blob()], name, { type: mimeType })
    return { _tag: "file_upload_success", file }
  } catch (error) {
    return {
      _tag: "file_upload_error",
      error: { type: "file construction error", message: messageOf(error) }
    }
  }
}
