import { useLayoutEffect, useRef, type RefObject } from "react"

/** What comes late, such as a picture, makes the end another one. */
const SETTLES_MS = 60

/** Shows the end whenever there is more. */
export function useScrolledToEnd(count: number): RefObject<HTMLDivElement | null> {
  const viewport = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    if (count === 0) return undefined
    const scroll = (): void => viewport.current?.scrollTo({ top: viewport.current.scrollHeight })
    scroll()
    const timer = setTimeout(scroll, SETTLES_MS)
    return () => clearTimeout(timer)
  }, [count])
  return viewport
}
