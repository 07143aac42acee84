import { useEffect, useRef, useState } from "react"

/** A text of 100 KB is shown anew twice a second, a short one with each chunk. */
const CHARACTERS_PER_MS = 200

/** An editor reads the whole text each time: while it grows, a long one comes in larger steps. */
export function usePacedText(text: string, isGrowing: boolean): string {
  const [shown, setShown] = useState(text)
  const shownAt = useRef(0)
  useEffect(() => {
    if (!isGrowing) return undefined
    const waitMs = shownAt.current + text.length / CHARACTERS_PER_MS - performance.now()
    const timer = setTimeout(
      () => {
        shownAt.current = performance.now()
        setShown(text)
      },
      Math.max(0, waitMs)
    )
    return () => clearTimeout(timer)
  }, [text, isGrowing])
  return isGrowing ? shown : text
}
