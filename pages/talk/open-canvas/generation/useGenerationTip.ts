/*
 * Steps through a fixed list of tips on a timer and gives the translated text together with its
 * index, by which a caller can tell one tip from the next.
 */
import { useEffect, useState } from "react"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useAppName } from "../../../service/account/index.ts"

const PRESENTATION_GENERATION_TIP_KEYS = [
  "canvas.presentation.tips.slide_by_slide",
  "canvas.presentation.tips.comment",
  "canvas.presentation.tips.ask",
  "canvas.presentation.tips.download"
] as const
/** Time to read one and look up. */
export const PRESENTATION_GENERATION_TIP_INTERVAL_MS = 8000

/** Something to read while a presentation is being made. */
export function useGenerationTip(): { readonly index: number; readonly text: string } {
  const t = useTranslations("Chat")
  const appName = useAppName()
  const [index, setIndex] = useState(0)
  useEffect(() => {
    // The updater gets the latest index, so the interval needn't restart with each tip. After the
    // last of four, (3 + 1) % 4 leads back to 0.
    const timer = setInterval(
      () => setIndex((last) => (last + 1) % PRESENTATION_GENERATION_TIP_KEYS.length),
      PRESENTATION_GENERATION_TIP_INTERVAL_MS
    )
    // Without this, the interval would go on after unmounting.
    return () => clearInterval(timer)
  }, [])
  const key = PRESENTATION_GENERATION_TIP_KEYS[index] ?? PRESENTATION_GENERATION_TIP_KEYS[0]
  return { index, text: t(key, { appName }) }
}
