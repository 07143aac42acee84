import { useEffect, useRef, useState } from "react"
import { isFocusLost, useSivoStableCallback } from "../../../base/design-system/index.ts"

/** Whoever comes to a page goes on by keys there, unless they are somewhere else once it is ready. */
export function useFocusOnArrival(isReady: boolean, moveFocus: () => void): void {
  const [cameFrom] = useState(() => document.activeElement)
  const hasArrived = useRef(false)
  const arrive = useSivoStableCallback(() => {
    if (hasArrived.current) return
    hasArrived.current = true
    if (isFocusLost() || document.activeElement === cameFrom) moveFocus()
  })
  useEffect(() => {
    if (isReady) arrive()
  }, [isReady, arrive])
}
