import type { QueryClient } from "@tanstack/react-query"
import type { ChatRecord } from "#shared/records/chat/index.ts"
import type { waitForChatStreamResume } from "../../../base/wake/index.ts"
import { renameChatInLists } from "../../../parts/chat-lists/index.ts"
import type { procedureUtils } from "../../../service/query/index.ts"

/** The service finds a title a little after the answer. These are the waits between the questions. */
const waitsMs = [2500, 5000, 10_000]

export interface GeneratedTitleOptions {
  readonly queryClient: QueryClient
  readonly procedureUtils: Pick<typeof procedureUtils, "chat">
  readonly wait: typeof waitForChatStreamResume
  readonly signal: AbortSignal
}

/** Reads a chat until it has a title, and tells the lists that show it. */
export async function showGeneratedTitle(
  { id }: ChatRecord,
  { queryClient, procedureUtils, signal, wait }: GeneratedTitleOptions
): Promise<void> {
  for (const waitMs of waitsMs) {
    await wait(signal, waitMs)
    const read = { ...procedureUtils.chat.byId.queryOptions({ id }), staleTime: 0 }
    const chat = await queryClient.fetchQuery(read).catch(() => null)
    if (!chat?.generatedTitle) continue
    const { title, generatedTitle } = chat
    renameChatInLists(queryClient, id, { title, generatedTitle })
    return
  }
}
