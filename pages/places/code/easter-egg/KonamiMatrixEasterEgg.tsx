/*
 * Shows 28 falling logos once the key sequence has been heard, and takes them away again by
 * itself. One state holds the phase, which goes from hidden to falling to fading and back, and
 * each visible phase sets the timer that ends it. The drops are computed once, when the module
 * loads, so every rain looks the same.
 */
import { useEffect, useState } from "react"
import { useRootMark } from "../../../base/design-system/index.ts"
import { followKonamiCode } from "./followKonamiCode.ts"
import { MatrixLogoDrop, type LogoDrop } from "./MatrixLogoDrop.tsx"
import "./konamiMatrix.css"

const MATRIX_EFFECT_MS = 6000
/** The style sheet says the same. */
const MATRIX_EFFECT_FADE_OUT_MS = 600
/**
 * Keeps the drops mounted until 700 ms after the fading began, so that a slightly late fade is not
 * cut off.
 */
const MATRIX_FADE_OUT_UNMOUNT_BUFFER_MS = 100

/** Spread evenly, but in no order that one could see. */
const drops: readonly LogoDrop[] = Array.from({ length: 28 }, (_, index) => {
  // The steps used here share no factor with 100, so 28 indexes give 28 different values: with
  // step 37, index 3 gives 111 % 100 = 11. That also makes `leftPercent` fit to be the key.
  const spread = (step: number) => (index * step) % 100
  return {
    leftPercent: spread(37),
    size: 18 + (spread(53) / 100) * 34,
    durationMs: 2200 + spread(71) * 18,
    delayMs: spread(29) * 28,
    opacity: 0.35 + spread(43) / 200
  }
})

/** Who knows the keys sees it rain. */
export function KonamiMatrixEasterEgg() {
  const [phase, setPhase] = useState<"hidden" | "falling" | "fading">("hidden")
  useEffect(
    () =>
      followKonamiCode(() => {
        // Asked at each completion, so a changed motion setting counts without a reload.
        if (!matchMedia("(prefers-reduced-motion: reduce)").matches) setPhase("falling")
      }),
    []
  )
  useEffect(() => {
    if (phase === "hidden") return undefined
    const finishEffect = () => setPhase("hidden")
    const timer =
      phase === "falling"
        ? setTimeout(() => setPhase("fading"), MATRIX_EFFECT_MS)
        : setTimeout(finishEffect, MATRIX_EFFECT_FADE_OUT_MS + MATRIX_FADE_OUT_UNMOUNT_BUFFER_MS)
    // When the keys come again during the fading, the phase returns to falling, and this stops the
    // old timer from hiding the new rain.
    return () => clearTimeout(timer)
  }, [phase])
  useRootMark("data-is-under-rain", phase === "falling")
  if (phase === "hidden") return null
  return (
    <div aria-hidden className="konami-matrix-easter-egg" data-fading={phase === "fading"}>
      {drops.map((drop, index) => (
        <MatrixLogoDrop key={drop.leftPercent} drop={drop} index={index} />
      ))}
    </div>
  )
}
