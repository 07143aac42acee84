import { useEffect, useLayoutEffect, useRef, useState } from "react"

/** In characters. Shorter texts are drawn with every word that comes. */
const LONG_TEXT = 20_000
/** The most that one step adds: more at once would hold up what the user does meanwhile. */
const LONGEST_STEP = 1000
/** So many times as long as the browser has worked on a long text it has time for other things. */
const PAUSE_TIMES = 3

/**
 * How much to draw of a text that is being written. The longer a paragraph or a table, the longer the browser
 * takes for each word that is added to it: a long text then comes in larger pieces.
 */
export function usePacedText(text: string, isDone: boolean): string {
  const [length, setLength] = useState(text.length)
  const newest = useRef(text)
  const startedAt = useRef(0)
  const pauseUntil = useRef(0)
  const isBehind = length < text.length && text.length > LONG_TEXT
  const shown = isBehind ? text.slice(0, Math.max(length, LONG_TEXT)) : text
  const shownLength = shown.length

  useEffect(() => {
    newest.current = text
  }, [text])
  useEffect(() => {
    if (!isBehind) return undefined
    const draw = () => {
      startedAt.current = performance.now()
      setLength(Math.min(newest.current.length, shownLength + LONGEST_STEP))
    }
    const timer = setTimeout(draw, isDone ? 0 : pauseUntil.current - performance.now())
    return () => clearTimeout(timer)
  }, [isBehind, isDone, shownLength])
  useLayoutEffect(() => {
    if (length === 0 || startedAt.current === 0) return
    // Lays the page out now, which is most of the work.
    document.body.getBoundingClientRect()
    const now = performance.now()
    pauseUntil.current = now + PAUSE_TIMES * (now - startedAt.current)
  }, [length])
  return shown
}
