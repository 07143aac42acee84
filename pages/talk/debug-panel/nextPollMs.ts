import type { ChatDebugData } from "#shared/service/chat.ts"

const DEBUG_ARTIFACT_POLL_INTERVAL_MS = 2000
/** The service has written everything down long before. */
const DEBUG_ARTIFACT_POLL_LIMIT = 30

/** When to ask again for what the service has not written down yet; false when nothing is to come. */
export function nextPollMs(data: ChatDebugData | undefined, updateCount: number): number | false {
  const isComplete = data?.harnessFilesystemDebug !== undefined && data.requestCapture !== null
  const isOver = !data || isComplete || updateCount >= DEBUG_ARTIFACT_POLL_LIMIT
  return isOver ? false : DEBUG_ARTIFACT_POLL_INTERVAL_MS
}
