import { useEffect, useRef } from "react"
import { SIDEBAR_VIEWPORT_SELECTOR } from "../sections/stuckHeaders.ts"

/**
 * Stands below the rows, and asks for more before the user is there. It does so once: with more rows it
 * needs another key.
 */
export function ReadMoreWhenNear({ readMore }: { readonly readMore: () => void }) {
  const mark = useRef<HTMLDivElement>(null)
  const latest = useRef(readMore)
  useEffect(() => {
    latest.current = readMore
  })
  useEffect(() => {
    const element = mark.current!
    const observer = new IntersectionObserver(
      (changes) => changes.at(-1)?.isIntersecting && latest.current(),
      { root: element.closest(SIDEBAR_VIEWPORT_SELECTOR), rootMargin: "2000px 0px" }
    )
    observer.observe(element)
    return () => observer.disconnect()
  }, [])
  return <div ref={mark} className="h-px" />
}
