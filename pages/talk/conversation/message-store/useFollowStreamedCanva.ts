import { useEffect, useEffectEvent, useRef } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { useCanvaContext } from "../../canvases/index.ts"
import {
  getStreamedCanvas,
  setStreamedCanvaDismissed,
  subscribeToStreamedCanvas,
  type StreamedCanvas
} from "./streamedCanvas.ts"

interface FollowedChat {
  /** Null until the service has made the chat. */
  readonly chatId: string | null
  readonly isGenerating: boolean
}

/** Opens beside a chat what its answer is writing, and goes on from each draft to the finished document. */
export function useFollowStreamedCanva({ chatId, isGenerating }: FollowedChat): void {
  const { openCanva, setOpenCanva } = useCanvaContext()
  /** What an earlier answer has written stays closed when somebody comes back to the chat. */
  const lastSeen = useRef<StreamedCanvas | undefined>(undefined)
  const lastOpen = useRef<CanvasRecord | null>(null)

  const follow = useEffectEvent(() => {
    const streamed = chatId === null ? undefined : getStreamedCanvas(chatId)
    if (!streamed || streamed === lastSeen.current) return
    lastSeen.current = streamed
    const canva = chooseCanvaToOpen(streamed, openCanva)
    if (canva) setOpenCanva(canva)
  })
  const begin = useEffectEvent(() => {
    if (!isGenerating && chatId !== null) lastSeen.current = getStreamedCanvas(chatId)
    follow()
  })
  useEffect(() => {
    begin()
    return subscribeToStreamedCanvas(() => follow())
  }, [])

  const noteChoice = useEffectEvent((open: CanvasRecord | null) => {
    const changed = open ?? lastOpen.current
    lastOpen.current = open
    if (chatId !== null && changed) setStreamedCanvaDismissed(chatId, changed.id, open === null)
  })
  useEffect(() => noteChoice(openCanva), [openCanva])
}

/** Null where what stands beside the chat should stay. */
export function chooseCanvaToOpen(
  { canva, canvaIds, isMovePending, isDismissed }: StreamedCanvas,
  openCanva: Pick<CanvasRecord, "id" | "version"> | null
): CanvasRecord | null {
  const isOpen = openCanva?.id === canva.id && openCanva.version === canva.version
  if (isOpen || isDismissed) return null
  // Somebody reads another document meanwhile: a new one may come before it, a finished one may not.
  const isOther = openCanva !== null && !canvaIds.has(openCanva.id)
  return isOther && isMovePending ? null : canva
}
