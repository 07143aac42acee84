/** One value for each band of frequencies, the lowest first, from 0 to 1. */
export type Spectrum = readonly number[]

export const DEFAULT_SMOOTHING_FACTOR = 0.7

/** The larger the factor, the slower each band follows. */
export const smoothSpectrum = (spectrum: Spectrum, previous: Spectrum, factor: number): Spectrum =>
  spectrum.map((value, i) => value * (1 - factor) + (previous[i] ?? value) * factor)

export interface FakeSpectrumOptions {
  /** How loud it is, from 0 to 1. */
  readonly rms: number
  readonly frequencyBins: number
  /** Of the whole width. */
  readonly bellWidthRatio: number
  readonly getNoise?: (bin: number) => number
}

/** A voice of which only the loudness is known. */
export function createFakeFrequencySpectrum({
  rms,
  frequencyBins,
  bellWidthRatio,
  getNoise = () => 0
}: FakeSpectrumOptions): Spectrum {
  const center = frequencyBins / 2
  const sigma = frequencyBins * bellWidthRatio
  return withSilentEnds(
    frequencyBins,
    (i) => rms * Math.exp(-((i - center) ** 2) / (2 * sigma ** 2)) + getNoise(i) * rms
  )
}

/** Two slow waves, one through the other. */
export function createThinkingFrequencySpectrum({
  frequencyBins,
  timeMs
}: {
  readonly frequencyBins: number
  readonly timeMs: number
}): Spectrum {
  const t = timeMs / 1000
  const envelope = 0.45 + 0.2 * Math.sin(1.3 * t)
  return withSilentEnds(frequencyBins, (i) => {
    const place = (i / (frequencyBins - 1)) * 2 * Math.PI
    const wave = 0.6 * Math.sin(1.5 * place - 2.5 * t) + 0.4 * Math.sin(3 * place + 1.7 * t)
    return ((wave + 1) / 2) * envelope
  })
}

const withSilentEnds = (bins: number, valueAt: (bin: number) => number): Spectrum =>
  Array.from({ length: bins }, (_, i) =>
    i === 0 || i === bins - 1 ? 0 : Math.min(1, Math.max(0, valueAt(i)))
  )
