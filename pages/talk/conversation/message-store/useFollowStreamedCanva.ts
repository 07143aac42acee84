import { useEffect, useEffectEvent, useRef } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { isSameCanvasVersion } from "#shared/records/canvas/isSameCanvasVersion.ts"
import { useCanvaContext } from "../../open-canvas/index.ts"
import {
  setStreamedCanvaDismissed,
  subscribeToStreamedCanvas,
  takeStreamedCanvas,
  type StreamedCanvasNews
} from "./streamedCanvas.ts"

/**
 * Opens beside a chat what its answer is writing, and goes on from each draft to the finished document.
 * `chatId` is null until the service has made the chat.
 */
export function useFollowStreamedCanva(chatId: string | null): void {
  const { openCanva, setOpenCanva } = useCanvaContext()
  const lastOpen = useRef<CanvasRecord | null>(null)

  const showNews = useEffectEvent((streamed: StreamedCanvasNews | undefined) => {
    const canva = streamed && chooseCanvaToOpen(streamed, openCanva)
    if (canva) setOpenCanva(canva)
  })
  useEffect(() => {
    if (chatId === null) return undefined
    const follow = (): void => showNews(takeStreamedCanvas(chatId))
    // A quick answer may be over before this is there.
    follow()
    return subscribeToStreamedCanvas(follow)
  }, [chatId])

  const noteChoice = useEffectEvent((open: CanvasRecord | null) => {
    const changed = open ?? lastOpen.current
    lastOpen.current = open
    if (chatId !== null && changed) setStreamedCanvaDismissed(chatId, changed.id, open === null)
  })
  useEffect(() => noteChoice(openCanva), [openCanva])
}

/** Null where what stands beside the chat should stay. */
export function chooseCanvaToOpen(
  { canva, canvaIds, isMovePending, isDismissed, isFirst }: StreamedCanvasNews,
  openCanva: Pick<CanvasRecord, "id" | "version"> | null
): CanvasRecord | null {
  if (isSameCanvasVersion(canva, openCanva) || isDismissed) return null
  // Somebody reads another document meanwhile: a new one may come before it, a finished one may not.
  const isOther = openCanva !== null && !canvaIds.has(openCanva.id)
  return isOther && isMovePending && !isFirst ? null : canva
}
