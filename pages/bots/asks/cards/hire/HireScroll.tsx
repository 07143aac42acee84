import { useEffect, useRef, useState, type ReactNode } from "react"
import { cn } from "../../../../base/design-system/index.ts"

interface HireScrollProps {
  /** Stands behind the last word. */
  readonly endMark: ReactNode
  readonly children: ReactNode
}

/** Keeps the buttons below a long job in sight. It fades where more lies below. */
export function HireScroll({ endMark, children }: HireScrollProps) {
  const box = useRef<HTMLDivElement>(null)
  const end = useRef<HTMLSpanElement>(null)
  const [hasMore, setHasMore] = useState(false)
  useEffect(() => {
    const observer = new IntersectionObserver(
      (changes) => setHasMore(!changes.at(-1)!.isIntersecting),
      { root: box.current }
    )
    observer.observe(end.current!)
    return () => observer.disconnect()
  }, [])
  return (
    <div
      ref={box}
      // Whoever has only a keyboard scrolls it, too.
      tabIndex={hasMore ? 0 : undefined}
      className={cn(
        "-mx-1 grid max-h-[min(50vh,420px)] gap-3 overflow-y-auto px-1",
        hasMore && "mask-b-from-[calc(100%-24px)]"
      )}
    >
      {children}
      <span ref={end} aria-hidden className="-mt-3 h-px">
        {endMark}
      </span>
    </div>
  )
}
