import { useEffect, useLayoutEffect, useRef, useState } from "react"

/** In characters. Shorter texts are drawn with every word that comes. */
const LONG_TEXT = 20_000
/** So many times as long as the browser has worked on a long text it has time for other things. */
const PAUSE_TIMES = 3

/**
 * How much to draw of a text that is being written. The longer a paragraph or a table, the longer the browser
 * takes for each word that is added to it: a long text then comes in larger pieces.
 */
export function usePacedText(text: string, isDone: boolean): string {
  const isPaced = !isDone && text.length > LONG_TEXT
  const [drawn, setDrawn] = useState(text)
  const newest = useRef(text)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const startedAt = useRef(0)
  const pauseUntil = useRef(0)

  useEffect(() => {
    newest.current = text
    if (!isPaced || timer.current !== undefined) return
    timer.current = setTimeout(
      () => {
        timer.current = undefined
        startedAt.current = performance.now()
        setDrawn(newest.current)
      },
      Math.max(0, pauseUntil.current - performance.now())
    )
  }, [text, isPaced])
  useEffect(() => () => clearTimeout(timer.current), [])
  useLayoutEffect(() => {
    if (!drawn || startedAt.current === 0) return
    // Lays the page out now, which is most of the work.
    document.body.getBoundingClientRect()
    const now = performance.now()
    pauseUntil.current = now + PAUSE_TIMES * (now - startedAt.current)
  }, [drawn])

  if (!isPaced) return text
  const isCurrent = drawn.length > LONG_TEXT && text.startsWith(drawn)
  return isCurrent ? drawn : text.slice(0, LONG_TEXT)
}
