import { useEffect } from "react"

interface OnLeaveProps {
  /** Stays the same, like a `useSivoStableCallback`. */
  readonly onLeave: () => void
}

/** With a session's id as its key: says when another session takes the place of this one, or the page goes. */
export function OnLeave({ onLeave }: OnLeaveProps) {
  useEffect(() => () => onLeave(), [onLeave])
  return null
}
