import { useSyncExternalStore } from "react"
import type { ChunkOf } from "#shared/records/chat/index.ts"
import { useTalkHost, type HostConversation } from "../../host/index.ts"

type DraftCanvaPart = ChunkOf<"draft_canva">

/** Reads something of the document that the answer is writing right now, and is drawn again only when that changes. */
export function useLastDraftCanvaPart<Value>(
  select: (part: DraftCanvaPart | null) => Value
): Value {
  const { conversation } = useTalkHost()
  return useSyncExternalStore(conversation.subscribe, () =>
    select(getLastDraftCanvaPart(conversation))
  )
}

function getLastDraftCanvaPart({ messages, getState }: HostConversation): DraftCanvaPart | null {
  const chunk = getState().isGenerating ? messages.at(-1)?.contentChunks?.at(-1) : undefined
  return chunk?.type === "draft_canva" ? chunk : null
}
