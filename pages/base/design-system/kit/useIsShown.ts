import { useEffect, useRef, type RefObject } from "react"

/** For whoever waits for the service: the user may have gone on meanwhile. */
export function useIsShown(): RefObject<boolean> {
  const isShown = useRef(false)
  useEffect(() => {
    isShown.current = true
    return () => void (isShown.current = false)
  }, [])
  return isShown
}
