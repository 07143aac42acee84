import { useEffect, useEffectEvent, useRef } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { isSameCanvasVersion } from "#shared/records/canvas/isSameCanvasVersion.ts"
import { toast, useSivoStableCallback } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useCanvaContext } from "../../open-canvas/index.ts"
import { useChatCanvas } from "../container/chatCopies.ts"
import {
  setStreamedCanvaDismissed,
  subscribeToStreamedCanvas,
  takeStreamedCanvas,
  type StreamedCanvasNews
} from "./streamedCanvas.ts"

/** Whoever rests for so long has come to an end. */
const TYPING_REST_MS = 3000

/**
 * Opens beside a chat what its answer is writing, and goes on from each draft to the finished document.
 * Who is typing into another one can finish first. `chatId` is null until the service has made the chat.
 */
export function useFollowStreamedCanva(chatId: string | null): void {
  const t = useTranslations("Chat.canvas.typed_meanwhile")
  const { openCanva, setOpenCanva, readTyping } = useCanvaContext()
  const canvas = useChatCanvas(chatId)
  const goTo = useSivoStableCallback((id: string, version: number) => {
    const canva = canvas?.find((known) => known.id === id && known.version === version)
    if (canva) setOpenCanva(canva)
  })
  const lastOpen = useRef<CanvasRecord | null>(null)

  const showNews = useEffectEvent((streamed: StreamedCanvasNews | undefined) => {
    const canva = streamed && chooseCanvaToOpen(streamed, openCanva)
    if (!canva) return
    const typing = readTyping()
    setOpenCanva(canva)
    if (!typing?.isSinceMessage) return
    const id = crypto.randomUUID()
    const goBack = (): void => {
      toast.dismiss(id)
      // Or the finished version would come before it once more.
      setStreamedCanvaDismissed(canva.chatId, canva.id, true)
      const { canvaId, canvaVersion } = typing.getTarget()
      goTo(canvaId, canvaVersion)
    }
    const actions = [{ children: t("open"), onClick: goBack }]
    toast.info({ title: t("title"), description: t("description"), actions }, { id })
  })
  useEffect(() => {
    if (chatId === null) return undefined
    let timer: ReturnType<typeof setTimeout> | undefined
    const follow = (): void => {
      clearTimeout(timer)
      const restMs = (readTyping()?.lastAt ?? -Infinity) + TYPING_REST_MS - performance.now()
      if (restMs > 0) timer = setTimeout(follow, restMs)
      else showNews(takeStreamedCanvas(chatId))
    }
    // A quick answer may be over before this is there.
    follow()
    const stopListening = subscribeToStreamedCanvas(follow)
    return () => {
      clearTimeout(timer)
      stopListening()
    }
  }, [chatId, readTyping])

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
