import { useSyncExternalStore } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import type { PresentationBuildProgress } from "#shared/records/chat/index.ts"
import { useTalkHost } from "../../host/index.ts"

/** How far the newest answer is with a presentation. Null before it has said so, and once it is whole. */
export function useBuildProgress({
  id,
  version
}: Pick<CanvasRecord, "id" | "version">): PresentationBuildProgress | null {
  const { conversation } = useTalkHost()
  return useSyncExternalStore(conversation.subscribe, () => {
    const chunks = version === 0 ? (conversation.messages.at(-1)?.contentChunks ?? []) : []
    const draft = chunks.find((chunk) => chunk.type === "draft_canva" && chunk.draftId === id)
    return draft?.type === "draft_canva" ? (draft.progress ?? null) : null
  })
}
