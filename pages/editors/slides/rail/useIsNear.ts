import { useCallback, useState } from "react"

const listeners = new WeakMap<Element, (isNear: boolean) => void>()

/** One for all: hundreds of them would take longer than what they watch. */
const observer = new IntersectionObserver(
  (entries) => {
    for (const { target, isIntersecting } of entries) listeners.get(target)?.(isIntersecting)
  },
  { rootMargin: "100% 0px" }
)

/** Whether an element is in view or a screen away. Hundreds of drawings at once would take all memory. */
export function useIsNear() {
  const [isNear, setIsNear] = useState(false)
  const observeNear = useCallback((element: HTMLElement | null) => {
    if (!element) return undefined
    listeners.set(element, setIsNear)
    observer.observe(element)
    return () => observer.unobserve(element)
  }, [])
  return { isNear, observeNear }
}
