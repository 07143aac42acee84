import { useEffect } from "react"
import { guardRefocusClicks, isAwaitingRefocusClick } from "./windowRefocus.ts"

/** Tells whether the window still awaits its first click since it came to the front. */
export function useWindowRefocusClickGuard(isEnabled: boolean): () => boolean {
  useEffect(() => (isEnabled ? guardRefocusClicks() : undefined), [isEnabled])
  return isAwaitingRefocusClick
}
