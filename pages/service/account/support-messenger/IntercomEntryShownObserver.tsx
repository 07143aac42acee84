import { useEffect, useEffectEvent } from "react"

export interface IntercomEntryShownObserverProps {
  readonly open: boolean
  readonly onShown: () => void
}

/** Tells each time that somebody can see the way to the messenger. It draws nothing. */
export function IntercomEntryShownObserver({ open, onShown }: IntercomEntryShownObserverProps) {
  const tell = useEffectEvent(onShown)
  useEffect(() => {
    if (open) tell()
  }, [open])
  return null
}
