import { useCallback, useEffect, useEffectEvent, useRef } from "react"
import { isSameCanvasVersion } from "#shared/records/canvas/isSameCanvasVersion.ts"
import { useFollowCanvasesOfWindows } from "../../../documents/canvas-data/index.ts"
import {
  takeCurrentOpenCanvaInAppResume,
  type OpenCanvaInAppResume
} from "../../../parts/storage-uploads/index.ts"
import { Canva, OpenInAppResumeContext, type TakeResume } from "../../../talk/canvas-panel/index.ts"
import { useChat, useChatCanvas, useFollowStreamedCanva } from "../../../talk/conversation/index.ts"
import { useReferencesPanel } from "../../../talk/message-parts/index.ts"
import { useCanvaContext } from "../../../talk/open-canvas/index.ts"
import { isOpenCanvaAvailable, type OpenCanvaPlace } from "./isOpenCanvaAvailable.ts"

/** The document beside the chat, and what opens and closes it there. */
export function ChatCanva() {
  const { chatId } = useChat()
  useFollowStreamedCanva(chatId)
  useFollowCanvasesOfWindows(chatId)
  const takeResume = useResumedCanva()
  useCloseMissingCanva()
  useOnePanelAtATime()
  return (
    <OpenInAppResumeContext value={takeResume}>
      <Canva />
    </OpenInAppResumeContext>
  )
}

/**
 * Somebody comes back from another page, to go on with the document that they have left there. Gives what
 * tells once how it went.
 */
function useResumedCanva(): TakeResume {
  const resumed = useRef<OpenCanvaInAppResume | null>(null)
  const { chatId, messages } = useChat()
  const { openCanva, setOpenCanva } = useCanvaContext()
  const canvas = useChatCanvas(chatId)
  const isLoaded = canvas !== undefined && messages.length > 0
  const resume = useEffectEvent(() => {
    const left = takeCurrentOpenCanvaInAppResume()
    const canva = canvas?.find(
      ({ id, version }) => id === left?.canvaId && version === left.canvaVersion
    )
    if (!canva || canva.type !== left?.canvaType) return
    resumed.current = left
    if (!isSameCanvasVersion(canva, openCanva)) setOpenCanva(canva)
  })
  useEffect(() => {
    if (isLoaded) resume()
  }, [isLoaded])
  return useCallback(() => {
    const left = resumed.current
    resumed.current = null
    return left
  }, [])
}

/** Questions that are asked anew, and other versions of answers, take their documents along. */
function useCloseMissingCanva(): void {
  const { chatId, messages, isGenerating } = useChat()
  const { openCanva, setOpenCanva } = useCanvaContext()
  const canvas = useChatCanvas(chatId)
  const closeMissing = useEffectEvent((chat: Omit<OpenCanvaPlace, "openCanva">) => {
    if (!isOpenCanvaAvailable({ openCanva, ...chat })) setOpenCanva(null)
  })
  useEffect(() => {
    // A draft is about to become its document.
    if (!isGenerating && canvas) closeMissing({ canvas, messages })
  }, [canvas, messages, isGenerating])
}

/** Sources and documents take each other's place. Apps see to it themselves. */
function useOnePanelAtATime(): void {
  const { openCanva, setOpenCanva } = useCanvaContext()
  const references = useReferencesPanel()
  const isOpen = openCanva !== null
  const areReferencesOpen = (references?.message ?? null) !== null
  const closeReferences = useEffectEvent(() => references?.setMessage(null))
  useEffect(() => {
    if (isOpen) closeReferences()
  }, [isOpen])
  useEffect(() => {
    if (areReferencesOpen) setOpenCanva(null)
  }, [areReferencesOpen, setOpenCanva])
}
