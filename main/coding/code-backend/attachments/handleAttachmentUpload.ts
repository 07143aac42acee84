/*
 * Feeds the body of an upload into the attachment store chunk by chunk and answers with a status
 * for the outcome. A path that does not parse gets 404 before the body is touched.
 */
import { getLogger } from "../../../base/telemetry/index.ts"
import type { AttachmentStore } from "./AttachmentStore.ts"
import { parseUploadTarget } from "./uploadPaths.ts"

const UPLOAD_STATUS = {
  stored: 204,
  too_large: 413,
  size_mismatch: 400,
  write_failed: 500,
  unknown: 404
} as const

const logger = getLogger("CodeAttachments")

/** Takes the bytes that a page puts. The status tells what became of them. */
export async function handleAttachmentUpload({
  body,
  pathname,
  store
}: {
  readonly body: ReadableStream<Uint8Array> | null
  readonly pathname: string
  readonly store: Pick<AttachmentStore, "store">
}): Promise<Response> {
  const target = parseUploadTarget(pathname)
  if (!target) return new Response("Unknown attachment", { status: 404 })
  const outcome = await store.store(target, readBody(body))
  return new Response(null, { status: UPLOAD_STATUS[outcome] })
}

async function* readBody(body: ReadableStream<Uint8Array> | null): AsyncGenerator<Uint8Array> {
  const reader = body?.getReader()
  if (!reader) return
  let hasBegun = false
  try {
    for (;;) {
      const { done, value } = await reader.read()
      if (done) return
      hasBegun = true
      yield value
    }
  } catch (error) {
    // Before the first chunk, a failure counts as an empty body. After it, the error must reach
    // the consumer, or a broken upload would look like one that ended normally.
    if (hasBegun) throw error
    logger.debug("Upload body unreadable, read as empty")
  } finally {
    // Also runs when the consumer stops early.
    reader.cancel().catch(() => {})
  }
}
