/*
 * Moves file bytes between HTTP requests and the stored files. The storage route goes by the
 * signature in the address, so it takes no person. The signed-in route either stores a form's file
 * in one go or redirects to a freshly signed storage address, so that reading ends in the storage
 * route too. Both ways of sending share the body reader with its size limit.
 */
import { TRPCError } from "@trpc/server"
import type { IncomingMessage, ServerResponse } from "node:http"
import { buffer } from "node:stream/consumers"
import { MAX_UPLOAD_ATTACHMENT_SIZE_BYTES } from "#shared/records/chat-files/index.ts"
import { readPath, type StoredFile, type StoredFiles } from "./StoredFiles.ts"

/** Takes and gives files by signed addresses, whoever asks. */
export async function answerStorageRequest(
  request: IncomingMessage,
  response: ServerResponse,
  files: StoredFiles
): Promise<void> {
  const { method = "", url = "" } = request
  const place = files.verify(method, url)
  if (place === null) {
    response.writeHead(403).end()
  } else if (method === "PUT") {
    const bytes = await readBody(request)
    // A file that stopped on its way leaves nothing behind.
    if (!bytes) response.destroy()
    else response.writeHead(files.put(place, bytes) ? 201 : 400).end()
  } else {
    giveFile(files.get(place), response)
  }
}

/** Of somebody who is signed in: sends a file through the service, or reads one. */
export async function answerFileRequest(
  request: IncomingMessage,
  response: ServerResponse,
  files: StoredFiles,
  personId: string
): Promise<void> {
  const { method, url = "" } = request
  if (method === "POST" && url === readPath) {
    await takeForm(request, response, files, personId)
  } else if (method === "GET" && url.startsWith(`${readPath}/`)) {
    // What follows the read path is already the place, so /api/file/a/b signs /a/b. The signature
    // expires, hence no-store: a cached redirect would lead to a dead address.
    const location = files.sign("GET", url.slice(readPath.length))
    response.writeHead(302, { location, "cache-control": "no-store" }).end()
  } else {
    response.writeHead(404).end()
  }
}

async function takeForm(
  request: IncomingMessage,
  response: ServerResponse,
  files: StoredFiles,
  personId: string
): Promise<void> {
  const body = await readBody(request)
  const headers = { "content-type": request.headers["content-type"] ?? "" }
  // Response does the multipart parsing, for which it needs the boundary in the content type. A
  // null body or a malformed form rejects, becomes null here and ends as 400.
  const form = await new Response(body, { headers }).formData().catch(() => null)
  const file = form?.get("file")
  const type = form?.get("type")
  if (!(file instanceof File) || typeof type !== "string") {
    response.writeHead(400).end()
    return
  }
  try {
    const { name, type: mimeType, size } = file
    const attachment = { name, mimeType, size, type }
    const [place] = files.createUploads(personId, [attachment])
    const { storageUrl, previewUrl } = place!
    // The place is the preview address without its prefix. The size check in put passes, since the
    // announced size came from this same file.
    files.put(previewUrl.slice(readPath.length), await file.bytes())
    response
      .writeHead(200, { "content-type": "application/json" })
      .end(JSON.stringify({ url: storageUrl, externalUrl: previewUrl }))
  } catch (error) {
    // A refused name throws before anything is stored; other errors are left to the caller.
    if (!(error instanceof TRPCError)) throw error
    response
      .writeHead(400, { "content-type": "application/json" })
      .end(JSON.stringify({ error: { code: error.code, retryable: false } }))
  }
}

/** Null when it broke off or is too much. */
async function readBody(request: IncomingMessage): Promise<Buffer<ArrayBuffer> | null> {
  // A missing length becomes NaN, which compares as false, so such a body is read. The extra one
  // percent leaves room for what a form adds around the file.
  if (Number(request.headers["content-length"]) > MAX_UPLOAD_ATTACHMENT_SIZE_BYTES * 1.01)
    return null
  return buffer(request).catch(() => null)
}

function giveFile(file: StoredFile | null, response: ServerResponse): void {
  if (!file) {
    response.writeHead(404).end()
    return
  }
  const isPicture = file.mimeType.startsWith("image/")
  response
    .writeHead(200, {
      "content-type": file.mimeType || "application/octet-stream",
      "content-length": file.bytes.length,
      "content-disposition": `${isPicture ? "inline" : "attachment"}; filename*=UTF-8''${encodeURIComponent(file.name)}`,
      "cache-control": "private, max-age=600",
      // Somebody's file is no page of the service, whatever it holds.
      "content-security-policy": "sandbox; default-src 'none'; style-src 'unsafe-inline'",
      "x-content-type-options": "nosniff",
      "cross-origin-resource-policy": "cross-origin"
    })
    .end(file.bytes)
}
