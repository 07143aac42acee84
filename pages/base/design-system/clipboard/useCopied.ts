/*
 * Keeps a flag that goes back to false 2000 ms after it became true.
 */
import { useEffect, useState } from "react"

const SHOWN_FOR_MS = 2000

/** Whether something was copied just now. */
export function useCopied(): readonly [isCopied: boolean, setCopied: (isCopied: boolean) => void] {
  const [isCopied, setCopied] = useState(false)
  // Setting true while it is true already does not restart the timer.
  useEffect(() => {
    if (!isCopied) return undefined
    const timer = setTimeout(() => setCopied(false), SHOWN_FOR_MS)
    return () => clearTimeout(timer)
  }, [isCopied])
  return [isCopied, setCopied]
}
