/*
 * Picks the way for a file according to what the page can call. Without a desktop bridge the
 * caller gets null and sends it itself. With one, form data for the proxied path still goes out by
 * XMLHttpRequest, and a PUT of a Blob is read into bytes and handed over the bridge. Requests that
 * fit neither come back as rejected promises, so callers meet each failure in the same place.
 */
import type { DesktopAPI } from "#shared/desktop/desktop-api/index.ts"
import { PROXIED_FILE_UPLOAD_PATH } from "#shared/records/chat-files/index.ts"
import { getDesktopAPI } from "../../base/desktop-api/index.ts"
import { abortError, FileUploadRequestError } from "./errors.ts"
import { toPercent, type UploadRequest } from "./UploadRequest.ts"
import { uploadThroughXMLHttpRequest } from "./uploadThroughXMLHttpRequest.ts"

/**
 * The main process sends files to the storage, which the app's own pages can't reach. Gives the answer's
 * text; null in a plain browser, which sends the request itself.
 */
export function uploadThroughBundledDesktop(request: UploadRequest): Promise<string> | null {
  const { uploadToStorage } = getDesktopAPI() ?? {}
  if (!uploadToStorage) return null
  const { method, url, data } = request
  if (method === "POST" && url === PROXIED_FILE_UPLOAD_PATH && data instanceof FormData) {
    return uploadThroughXMLHttpRequest(request)
  }
  if (method !== "PUT") {
    return Promise.reject(new Error(`Bundled Desktop does not support ${method} uploads`))
  }
  if (!(data instanceof Blob)) {
    return Promise.reject(new Error("Bundled Desktop PUT uploads require a Blob body"))
  }
  return uploadThroughDesktopRelay(uploadToStorage, request, data)
}

export async function uploadThroughDesktopRelay(
  uploadToStorage: DesktopAPI["uploadToStorage"],
  { url, headers = {}, uploadIndex, onUploadProgress, signal }: UploadRequest,
  data: Blob
): Promise<string> {
  const bytes = await data.bytes()
  // Reading the bytes takes a while. A signal aborted meanwhile never fires for a listener added
  // later, so without this check the upload would start all the same.
  if (signal?.aborted) throw abortError()
  const { result, cancel } = uploadToStorage({ url, headers, bytes }, (loaded, total) =>
    onUploadProgress?.(uploadIndex, { progress: toPercent(loaded, total), cancel })
  )
  signal?.addEventListener("abort", cancel)
  try {
    const outcome = await result
    if (outcome.type === "canceled") throw abortError()
    // An outcome without an answer counts as status 0, which the retry rules take as worth another
    // try.
    const status = outcome.type === "completed" ? outcome.status : 0
    if (status >= 200 && status < 300) return ""
    throw new FileUploadRequestError({ responseText: "", status, statusText: "" })
  } finally {
    signal?.removeEventListener("abort", cancel)
  }
}
