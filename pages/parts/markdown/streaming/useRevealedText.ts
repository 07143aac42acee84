import { useEffect, useRef, useState } from "react"

/** Within this time everything that has come is on the page. */
const REVEAL_MS = 1200
const STEP_MS = 40

/** A text that comes in pieces, letter by letter. One that has changed otherwise is there at once. */
export function useRevealedText(text: string): string {
  const [shown, setShown] = useState(text)
  const newest = useRef({ text, until: 0 })
  const canGoOn = text.startsWith(shown)
  if (!canGoOn) setShown(text)
  useEffect(() => {
    if (newest.current.text !== text) {
      newest.current = { text, until: performance.now() + REVEAL_MS }
    }
    if (!canGoOn || shown.length === text.length) return undefined
    const timer = setTimeout(() => {
      const isInstant = matchMedia("(prefers-reduced-motion: reduce)").matches
      const left = isInstant ? 0 : newest.current.until - performance.now()
      const waiting = text.length - shown.length
      const count = Math.ceil((waiting * STEP_MS) / Math.max(left, STEP_MS))
      setShown(text.slice(0, offsetAfterCodePoints(text, shown.length, count)))
    }, STEP_MS)
    return () => clearTimeout(timer)
  }, [text, shown, canGoOn])
  return canGoOn ? shown : text
}

/** A letter is never cut in two. */
export function offsetAfterCodePoints(source: string, startOffset: number, count: number): number {
  let offset = startOffset
  for (let passed = 0; passed < count && offset < source.length; passed++) {
    offset += source.codePointAt(offset)! > 0xffff ? 2 : 1
  }
  return offset
}
