import { useState, type RefCallback } from "react"

/** In milliseconds. */
const STAY = 100

/** Whether somebody looks at an element, or is about to. It doesn't count when it only rushes by. */
export function useIsNear(): readonly [isNear: boolean, watch: RefCallback<Element>] {
  const [isNear, setIsNear] = useState(false)
  const [watch] = useState<RefCallback<Element>>(() => (element: Element | null) => {
    if (!element) return undefined
    let timer: ReturnType<typeof setTimeout> | undefined
    const observer = new IntersectionObserver(
      (entries) => {
        clearTimeout(timer)
        if (entries.at(-1)?.isIntersecting) timer = setTimeout(() => setIsNear(true), STAY)
      },
      { scrollMargin: "50%" }
    )
    observer.observe(element)
    return () => {
      clearTimeout(timer)
      observer.disconnect()
    }
  })
  return [isNear, watch]
}
