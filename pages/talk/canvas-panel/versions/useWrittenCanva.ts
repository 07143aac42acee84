import { useState, useSyncExternalStore } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import type { ChunkOf } from "#shared/records/chat/index.ts"
import { useTalkHost, type HostConversation } from "../../host/index.ts"
import { useLastDraftCanvaPart } from "../../open-canvas/index.ts"

interface WrittenCanva {
  readonly canva: CanvasRecord
  /** Unfinished is what an answer has left behind that was stopped, or has failed. */
  readonly progress: "writing" | "unfinished" | "whole"
}

/** A document as far as the answer has written it. Finished ones are what they are. */
export function useWrittenCanva(canva: CanvasRecord): WrittenCanva {
  const { conversation } = useTalkHost()
  const draftId = canva.version === 0 ? canva.id : null
  const part = useSyncExternalStore(conversation.subscribe, () => findDraft(conversation, draftId))
  const isWriting = useLastDraftCanvaPart((last) => last !== null && last.draftId === draftId)
  const isGenerating = useSyncExternalStore(
    conversation.subscribe,
    () => conversation.getState().isGenerating
  )
  // The finished document takes its place in the answer before it does so here.
  const [last, setLast] = useState(part)
  if (part && part !== last) setLast(part)
  if (draftId === null) return { canva, progress: "whole" }

  const written = part ?? (last?.draftId === draftId ? last : null)
  const isLeft = !isGenerating && (part !== null || written === null)
  const progress = isWriting ? "writing" : isLeft ? "unfinished" : "whole"
  if (written === null) return { canva, progress }
  const { content, folder, title = canva.title } = written
  return { canva: { ...canva, content, folder, title }, progress }
}

function findDraft(
  { messages }: HostConversation,
  draftId: string | null
): ChunkOf<"draft_canva"> | null {
  const chunks = draftId === null ? [] : (messages.at(-1)?.contentChunks ?? [])
  const draft = chunks.find((chunk) => chunk.type === "draft_canva" && chunk.draftId === draftId)
  return draft?.type === "draft_canva" ? draft : null
}
