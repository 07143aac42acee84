import { useEffect, useMemo, useState } from "react"
import type { AnswerStyle } from "#shared/service/personalization.ts"

const CUSTOM_DELAY_MS = 3000

/** What the preview shows: a text that is being written counts once the writing rests. */
export function useDebouncedInstructions({
  preset = "default",
  custom
}: Partial<AnswerStyle>): AnswerStyle {
  const [restingCustom, setRestingCustom] = useState(custom)
  useEffect(() => {
    const timer = setTimeout(() => setRestingCustom(custom), CUSTOM_DELAY_MS)
    return () => clearTimeout(timer)
  }, [custom])
  return useMemo(
    () => ({ preset, ...(restingCustom && { custom: restingCustom }) }),
    [preset, restingCustom]
  )
}
