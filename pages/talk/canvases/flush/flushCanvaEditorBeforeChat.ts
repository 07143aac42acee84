export type ChatFlushResult = "saved" | "unsaved"

interface ChatFlush {
  /** Resolves to true when all is saved. */
  readonly flush: () => Promise<boolean>
  readonly timeoutMs: number
}

/** Saves the open document before a message goes, which never waits longer than this. */
export async function flushCanvaEditorBeforeChat({
  flush,
  timeoutMs
}: ChatFlush): Promise<ChatFlushResult> {
  const { promise: isLate, resolve } = Promise.withResolvers<false>()
  const timer = setTimeout(() => resolve(false), timeoutMs)
  const isSaved = await Promise.race([settleFlush(flush), isLate])
  clearTimeout(timer)
  return isSaved ? "saved" : "unsaved"
}

/** Whoever saves tells what went wrong. Here it only counts that it is not saved. */
async function settleFlush(flush: () => Promise<boolean>): Promise<boolean> {
  try {
    return await flush()
  } catch {
    return false
  }
}
