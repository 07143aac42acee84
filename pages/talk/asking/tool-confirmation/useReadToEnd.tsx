import { useEffect, useState, type ReactNode } from "react"

export interface ReadToEnd {
  /** Belongs behind the last word. */
  readonly endMark: ReactNode
  /** Its end was in view. */
  readonly isRead: boolean
  /** Brings the next lines into view. Null when there is nothing more to see. */
  readonly readOn: (() => void) | null
}

/** Whoever allows something by a key has had all of it before their eyes. */
export function useReadToEnd(question: string): ReadToEnd {
  const [end, setEnd] = useState<HTMLElement | null>(null)
  const [readQuestion, setReadQuestion] = useState<string | null>(null)
  const [hasMore, setHasMore] = useState(false)
  const isRead = readQuestion === question
  useEffect(() => {
    if (!end || isRead) return undefined
    const observer = new IntersectionObserver((changes) => {
      const isInView = changes.at(-1)!.isIntersecting
      setHasMore(!isInView)
      if (isInView) setReadQuestion(question)
    })
    observer.observe(end)
    return () => observer.disconnect()
  }, [end, isRead, question])
  return {
    // Alone among the parts of a card, it takes no room of its own.
    endMark: <span ref={setEnd} aria-hidden className="-mb-2.5" />,
    isRead,
    readOn: hasMore && end ? () => scrollOn(end) : null
  }
}

/** As much of a page that two of its lines stay to go on from. */
const PAGE = 0.8

function scrollOn(end: HTMLElement): void {
  for (let box = end.parentElement; box; box = box.parentElement) {
    const { scrollTop, clientHeight, scrollHeight } = box
    const canScroll = /auto|scroll/.test(getComputedStyle(box).overflowY)
    if (canScroll && scrollTop + clientHeight < scrollHeight - 1) {
      box.scrollBy({ top: PAGE * clientHeight })
      return
    }
  }
}
