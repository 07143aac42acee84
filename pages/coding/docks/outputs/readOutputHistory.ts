import type { CodeSessionMessage } from "#shared/service/code/messages.ts"
import { messageReferences, type Reference } from "./references.ts"

/** Who looks for something older scrolls to it. */
export const OUTPUT_HISTORY_MAX_PAGES = 10

interface HistoryPage {
  /** The newest first. */
  readonly messages: readonly CodeSessionMessage[]
  readonly nextCursor: string | null
}

/** What the messages of a session point at, from the oldest that was read to the newest. */
export async function readOutputHistory(
  fetchPage: (cursor: string | undefined) => Promise<HistoryPage>
): Promise<readonly Reference[]> {
  const pages: (readonly Reference[])[] = []
  let cursor: string | null | undefined
  do {
    const { messages, nextCursor } = await fetchPage(cursor ?? undefined)
    pages.push(messages.toReversed().flatMap(messageReferences))
    cursor = nextCursor
  } while (cursor !== null && pages.length < OUTPUT_HISTORY_MAX_PAGES)
  return pages.toReversed().flat()
}
