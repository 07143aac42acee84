/*
 * Keeps the status of a save: begin shows saving, and end shows the outcome, then returns to idle
 * after the given time. Both pass through show, which stops the running timer first, so that an
 * earlier outcome's timer cannot wipe out a newer status.
 */
import { useEffect, useRef, useState } from "react"

export type SaveStatus = "idle" | "saving" | "saved" | "error"

interface SaveStatusControl {
  readonly status: SaveStatus
  readonly begin: () => void
  /** Shows the outcome for a while, in milliseconds. */
  readonly end: (outcome: "saved" | "error", forMs: number) => void
}

/** How the newest save of a setting went. */
export function useSaveStatus(): SaveStatusControl {
  const [status, setStatus] = useState<SaveStatus>("idle")
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  // Stops a pending return to idle when the component goes away.
  useEffect(() => () => clearTimeout(timer.current), [])
  const show = (next: SaveStatus): void => {
    clearTimeout(timer.current)
    setStatus(next)
  }
  return {
    status,
    begin: () => show("saving"),
    end(outcome, forMs) {
      show(outcome)
      timer.current = setTimeout(() => setStatus("idle"), forMs)
    }
  }
}
