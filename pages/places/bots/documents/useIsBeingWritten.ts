import { useEffect, useState } from "react"

/** So long a bot may think about what it writes next. */
const PAUSE_MS = 5000

/**
 * Whether somebody else is writing at the end of a text. `own` is what its user has made of it: what they have added
 * comes back from the service, too.
 */
export function useIsBeingWritten(text: string, own: string | null): boolean {
  const [known, setKnown] = useState({ text, additions: 0 })
  if (known.text !== text) {
    const isLonger = text.length > known.text.length && text.startsWith(known.text.trimEnd())
    const isAddition = isLonger && text !== own
    setKnown({ text, additions: isAddition ? known.additions + 1 : 0 })
  }
  const { additions } = known
  useEffect(() => {
    if (additions === 0) return undefined
    const timer = setTimeout(() => setKnown((before) => ({ ...before, additions: 0 })), PAUSE_MS)
    return () => clearTimeout(timer)
  }, [additions])
  return additions > 0
}
