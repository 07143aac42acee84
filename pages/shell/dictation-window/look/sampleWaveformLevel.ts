/** A voice that speaks a short sentence, over and over. */
export const WAVEFORM_LEVELS: readonly number[] = [
  0.15, 0.4, 0.75, 0.55, 0.95, 0.7, 0.35, 0.6, 1, 0.8, 0.5, 0.3, 0.65, 0.9, 0.45, 0.2
]

/** The wave as wide as these columns. It moves on with the phase, which stays below the number of levels. */
export function sampleWaveformLevel(column: number, columns: number, phase: number): number {
  const count = WAVEFORM_LEVELS.length
  const index = ((column * count) / columns - phase + count) % count
  const before = Math.floor(index)
  const level = WAVEFORM_LEVELS[before]
  if (level === undefined) return 0
  const next = WAVEFORM_LEVELS[(before + 1) % count]!
  return level + (next - level) * (index - before)
}
