import { useEffect, useState } from "react"
import { useSivoStableCallback } from "../../base/design-system/index.ts"
import { holdBack, type HeldBack } from "./holdBack.ts"

/** Runs only the last of several calls, once no other has come for a while, or when the view goes. */
export function useHeldBack<Arguments extends readonly unknown[]>(
  run: (...args: Arguments) => void,
  delayMs: number
): HeldBack<Arguments> {
  const latest = useSivoStableCallback(run)
  const [held] = useState(() => holdBack(latest, delayMs))
  useEffect(() => () => void held.flush(), [held])
  return held
}
