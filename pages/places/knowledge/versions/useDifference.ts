/*
 * Runs a comparison in a worker whenever the question changes and returns its outcome, "failed",
 * or null while waiting.
 */
import { useEffect, useState } from "react"
import type { Difference, DifferenceQuestion } from "#shared/records/knowledge/difference.ts"
import { compareInWorker } from "./compareInWorker.ts"

type Outcome = Difference | "failed"

/** Null until it is known. */
export function useDifference({
  oldContent,
  newContent,
  path
}: DifferenceQuestion): Outcome | null {
  const [known, setKnown] = useState<{ readonly key: string; readonly outcome: Outcome } | null>(
    null
  )
  const key = JSON.stringify([oldContent, newContent, path])
  useEffect(() => {
    const wanted = new AbortController()
    const { signal } = wanted
    // Aborting rejects the promise as well, so without the check a replaced question would be
    // recorded as failed.
    compareInWorker({ oldContent, newContent, path }, signal).then(
      (outcome) => signal.aborted || setKnown({ key, outcome }),
      () => signal.aborted || setKnown({ key, outcome: "failed" })
    )
    return () => wanted.abort()
  }, [key, oldContent, newContent, path])
  // An outcome for earlier texts is withheld until the new one arrives.
  return known?.key === key ? known.outcome : null
}
