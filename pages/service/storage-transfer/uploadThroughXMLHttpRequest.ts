/*
 * Wraps one XMLHttpRequest in a promise. Its events settle it: a 2xx answer gives the text, an
 * abort gives an abort error, and anything else a FileUploadRequestError with what the request
 * knows.
 */
import { abortError, FileUploadRequestError } from "./errors.ts"
import { toPercent, type UploadRequest } from "./UploadRequest.ts"

/** Sends a file from the page itself: `fetch` tells nothing of its progress. Gives the answer's text. */
export function uploadThroughXMLHttpRequest(upload: UploadRequest): Promise<string> {
  const { method, url, headers = {}, data, uploadIndex, onUploadProgress, signal } = upload
  const request = new XMLHttpRequest()
  const cancel = () => request.abort()
  return new Promise<string>((resolve, reject) => {
    const fail = () => {
      const { responseText, status, statusText } = request
      reject(new FileUploadRequestError({ responseText, status, statusText }))
    }
    // Thrown inside the executor, this becomes a rejection, and the request is never opened.
    if (signal?.aborted) throw abortError()
    signal?.addEventListener("abort", cancel)
    request.upload.addEventListener("progress", ({ loaded, total }) =>
      onUploadProgress?.(uploadIndex, { progress: toPercent(loaded, total), cancel })
    )
    request.addEventListener("abort", () => reject(abortError()))
    request.addEventListener("error", fail)
    // "load" comes with any complete answer, a 404 too, so the status decides.
    request.addEventListener("load", () => {
      if (request.status >= 200 && request.status < 300) resolve(request.responseText)
      else fail()
    })
    request.open(method, url)
    request.withCredentials = upload.withCredentials ?? false
    // Headers can be set only between `open` and `send`; earlier the browser throws.
    for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value)
    request.send(data)
  }).finally(() => signal?.removeEventListener("abort", cancel))
}
