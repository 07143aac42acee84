import { useEffect, useRef } from "react"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import { useMarkRead } from "../../../bots/projects/index.ts"

interface ReadMarkProps {
  readonly projectId: string
  /** The last one. */
  readonly postId: string
}

/** Stands after the last post: once somebody sees it they have read the room. */
export function ReadMark({ projectId, postId }: ReadMarkProps) {
  const mark = useRef<HTMLSpanElement>(null)
  const markRead = useSivoStableCallback(useMarkRead(projectId))
  useEffect(() => {
    let isInSight = false
    const stopped = new AbortController()
    const { signal } = stopped
    const observer = new IntersectionObserver((entries) => {
      isInSight = entries.at(-1)!.isIntersecting
      tell()
    })
    const tell = (): void => {
      // A window behind others is read by nobody.
      if (!isInSight || signal.aborted || !document.hasFocus() || document.hidden) return
      stopped.abort()
      observer.disconnect()
      markRead(postId)
    }
    observer.observe(mark.current!)
    addEventListener("focus", tell, { signal })
    document.addEventListener("visibilitychange", tell, { signal })
    return () => {
      stopped.abort()
      observer.disconnect()
    }
  }, [postId, markRead])
  return <span ref={mark} aria-hidden className="block h-px" />
}
