import { useEffect, useEffectEvent, useState } from "react"
import { commandPaletteState } from "../paletteState.ts"

/**
 * Gives what choosing a row does. Nobody knows yet whether an old one answers what was typed: it opens as soon as it
 * is found again, unless another key comes first.
 */
export function useChooseFound(isOld: boolean, open: () => void): () => void {
  const [isAwaited, setIsAwaited] = useState(false)
  const openAwaited = useEffectEvent(() => {
    // While it fades out, the palette still gets answers.
    if (commandPaletteState.isOpen()) open()
  })
  useEffect(() => {
    // Closing draws at once, which an effect can't.
    if (isAwaited && !isOld) queueMicrotask(() => openAwaited())
  }, [isAwaited, isOld])
  useEffect(() => {
    const takeBack = () => setIsAwaited(false)
    if (isAwaited) addEventListener("keydown", takeBack, true)
    return () => removeEventListener("keydown", takeBack, true)
  }, [isAwaited])
  return () => (isOld ? setIsAwaited(true) : open())
}
