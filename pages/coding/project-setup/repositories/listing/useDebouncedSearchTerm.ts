/*
 * Holds a search text twice: as typed, and as it was once 250 ms passed without a change. Each
 * change clears the timer before it, so letters typed at 0, 100 and 200 ms give a single new term
 * at 450 ms.
 */
import { useEffect, useState } from "react"

/** So long nobody types before a provider is asked. */
const DEBOUNCE_MS = 250

export interface DebouncedSearchTerm {
  readonly searchTerm: string
  readonly setSearchTerm: (searchTerm: string) => void
  /** What was typed, once it rests. */
  readonly debouncedSearchTerm: string
  readonly isDebouncing: boolean
}

export function useDebouncedSearchTerm(): DebouncedSearchTerm {
  const [searchTerm, setSearchTerm] = useState("")
  const [debouncedSearchTerm, setDebouncedSearchTerm] = useState("")
  useEffect(() => {
    const timer = setTimeout(() => setDebouncedSearchTerm(searchTerm), DEBOUNCE_MS)
    return () => clearTimeout(timer)
  }, [searchTerm])
  return {
    searchTerm,
    setSearchTerm,
    debouncedSearchTerm,
    isDebouncing: searchTerm !== debouncedSearchTerm
  }
}
