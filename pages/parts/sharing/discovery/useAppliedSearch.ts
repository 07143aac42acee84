import { useEffect, useState } from "react"

/** Long enough not to search for every letter. */
const delayMs = 200

/** What is typed, and what is searched for: that follows a moment later, or at once when emptied. */
export function useAppliedSearch() {
  const [search, setSearch] = useState("")
  const [applied, setApplied] = useState("")
  useEffect(() => {
    const timer = setTimeout(() => setApplied(search.trim()), delayMs)
    return () => clearTimeout(timer)
  }, [search])
  const clear = (): void => {
    setSearch("")
    setApplied("")
  }
  return { search, setSearch, applied, clear }
}
