/*
 * Draws one tip at a time, centred, in a live region that screen readers announce politely.
 */
import { SivoTypographyP } from "../../../base/design-system/index.ts"
import { useGenerationTip } from "./useGenerationTip.ts"

/** Stands where the slides will be. */
export function CanvaPresentationGenerationTip() {
  // The index is also the key, so React mounts a new paragraph for each tip and the fade-in runs
  // again.
  const { index, text } = useGenerationTip()
  return (
    <div aria-live="polite" className="flex justify-center px-6">
      <SivoTypographyP
        key={index}
        size="lg"
        variant="muted"
        className="max-w-120 text-center text-balance motion-safe:animate-fade-in motion-safe:[animation-duration:700ms]"
      >
        {text}
      </SivoTypographyP>
    </div>
  )
}
