import { useEffect, useState } from "react"

/** So long "saved" is shown, in milliseconds. */
const DEFAULT_SAVED_STATUS_HOLD_MS = 2000

/** As it is, but "saved" only for a moment. Undefined for no badge. */
export function useVisibleAutoSaveStatus<Status extends string>(
  rawSaveStatus: Status | undefined
): Status | undefined {
  const [isSavedShown, setIsSavedShown] = useState(false)
  const isSaved = rawSaveStatus === "saved"
  const [wasSaved, setWasSaved] = useState(false)
  if (isSaved !== wasSaved) {
    setWasSaved(isSaved)
    setIsSavedShown(isSaved)
  }
  useEffect(() => {
    if (!isSaved) return undefined
    const timer = setTimeout(setIsSavedShown, DEFAULT_SAVED_STATUS_HOLD_MS, false)
    return () => clearTimeout(timer)
  }, [isSaved])
  return isSaved && !isSavedShown ? undefined : rawSaveStatus
}
