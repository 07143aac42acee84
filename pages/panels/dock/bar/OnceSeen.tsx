import { useState, type ReactNode } from "react"

interface OnceSeenProps {
  readonly isSeen: boolean
  readonly children: ReactNode
}

/** For tabs of an earlier visit that do something as soon as they stand: they wait until somebody looks. */
export function OnceSeen({ isSeen, children }: OnceSeenProps) {
  const [wasSeen, setWasSeen] = useState(isSeen)
  if (isSeen && !wasSeen) setWasSeen(true)
  return wasSeen && children
}
