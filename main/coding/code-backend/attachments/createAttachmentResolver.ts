/*
 * Adapts an attachment store to the resolver that the backend expects. Most calls go straight
 * through; a failed resolve becomes a result with an error in it, so the caller gets a value to
 * check and not an exception.
 */
import type { AttachmentResolver } from "../local/LocalBackend.ts"
import type { AttachmentStore } from "./AttachmentStore.ts"

/** The store as the coding backend uses it. `readUrl` gives the address at which pages read a file. */
export const createAttachmentResolver = (
  store: AttachmentStore,
  readUrl: (path: string) => string
): AttachmentResolver => ({
  attachmentRoot: async (sessionId) => store.attachmentRoot(sessionId),
  async attachmentUrl(fileId) {
    const stored = await store.readById(fileId)
    // When the store finds nothing, its empty answer is passed on and readUrl is not called.
    return stored && readUrl(stored.file.path)
  },
  adoptStagedAttachmentsForSession: (staged) => store.adoptStagedAttachmentsForSession(staged),
  copySentAttachments: (from, to) => store.copySentAttachments(from, to),
  commit: (sent) => store.commit(sent),
  async resolve(input) {
    const stored = await store.resolve(input)
    if (stored) return { ok: true, value: stored.file }
    const message = `No attachment ${input.attachmentId} staged for this message`
    return { ok: false, error: { type: "content-resolution-failed", message } }
  }
})
