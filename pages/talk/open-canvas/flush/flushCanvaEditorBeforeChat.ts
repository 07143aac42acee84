import { withTimeout } from "#shared/helpers/values/withTimeout.ts"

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
  const isSaved = await withTimeout(timeoutMs, settleFlush(flush)).catch(() => false)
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
