import type { UploadRequest } from "./UploadRequest.ts"
import { uploadThroughBundledDesktop } from "./uploadThroughBundledDesktop.ts"
import { uploadThroughXMLHttpRequest } from "./uploadThroughXMLHttpRequest.ts"

/** Sends a file from the page where it may, and else through the main process. Gives the answer's text. */
export async function uploadFileWithProgress(request: UploadRequest): Promise<string> {
  const isOwnHost = new URL(request.url, location.href).origin === location.origin
  const throughMain = isOwnHost ? null : uploadThroughBundledDesktop(request)
  return throughMain ?? uploadThroughXMLHttpRequest(request)
}
