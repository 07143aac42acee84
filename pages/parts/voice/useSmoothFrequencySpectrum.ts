import { useState } from "react"
import { DEFAULT_SMOOTHING_FACTOR, smoothSpectrum, type Spectrum } from "./spectrum.ts"

/** Takes the flicker out of a spectrum that comes anew with each frame. */
export function useSmoothFrequencySpectrum(
  spectrum: Spectrum,
  factor = DEFAULT_SMOOTHING_FACTOR
): Spectrum {
  const [last, setLast] = useState({ spectrum, smoothed: spectrum })
  if (last.spectrum === spectrum) return last.smoothed
  const smoothed = smoothSpectrum(spectrum, last.smoothed, factor)
  setLast({ spectrum, smoothed })
  return smoothed
}
