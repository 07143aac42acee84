import {
  ARTIFACT_FILE_PREFLIGHT_HEADER,
  ARTIFACT_FILE_SIGNED_HEADER
} from "#shared/records/chat-files/artifactFiles.ts"
import { downloadBlobFile, downloadUrlFile } from "../../../base/downloads/index.ts"
import { readArtifactFileRefusal, type ArtifactFileRefusal } from "./readArtifactFileRefusal.ts"

export interface ArtifactFileDownload {
  /** "fetch" reads the file through the page, anything else leaves that to the browser if it can. */
  readonly method: string
  readonly url: string
  /** Of the saved file. */
  readonly name: string
}

export type ArtifactFileDownloadResult =
  /** The file is here, or the browser has begun with it. */
  | { readonly type: "downloaded" }
  | { readonly type: "refused"; readonly refusal: ArtifactFileRefusal }
  | { readonly type: "failed" }

/** Saves a file that an answer has made. It never rejects, and half a file is never saved. */
export async function downloadArtifactFile({
  method,
  url,
  name
}: ArtifactFileDownload): Promise<ArtifactFileDownloadResult> {
  const isRead = method === "fetch"
  try {
    const response = await fetch(
      url,
      isRead ? {} : { method: "HEAD", headers: { [ARTIFACT_FILE_PREFLIGHT_HEADER]: "1" } }
    )
    if (!response.ok) {
      void response.body?.cancel()
      const refusal = readArtifactFileRefusal(response.headers)
      return refusal ? { type: "refused", refusal } : { type: "failed" }
    }
    if (isRead) {
      downloadBlobFile({ blob: await response.blob(), filename: name })
    } else if (response.headers.has(ARTIFACT_FILE_SIGNED_HEADER)) {
      return await downloadArtifactFile({ method: "fetch", url, name })
    } else {
      downloadUrlFile({ href: url, filename: name })
    }
    return { type: "downloaded" }
  } catch {
    return { type: "failed" }
  }
}
