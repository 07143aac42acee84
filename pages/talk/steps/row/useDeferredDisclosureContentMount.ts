import { useEffect, useState } from "react"

/** As long as a row takes to close. */
export const DISCLOSURE_EXIT_ANIMATION_MS = 200

/** Whether what a row hides is to be there: while the row is open, and until it has closed. */
export function useDeferredDisclosureContentMount(isOpen: boolean): boolean {
  const [isMounted, setIsMounted] = useState(isOpen)
  if (isOpen && !isMounted) setIsMounted(true)
  const isLeaving = isMounted && !isOpen
  useEffect(() => {
    if (!isLeaving) return undefined
    const timer = setTimeout(() => setIsMounted(false), DISCLOSURE_EXIT_ANIMATION_MS)
    return () => clearTimeout(timer)
  }, [isLeaving])
  return isOpen || isMounted
}
