/** How high each column is, of the four rows that there are. */
export const WAVEFORM_LEVELS = [1, 2, 3, 2, 1, 3, 4, 3, 2, 4, 3, 1, 2, 4, 4, 2, 1, 2, 3, 1] as const

/** The levels pass by with a growing phase. It has to stay below their number: beyond, the wave is flat. */
export function sampleWaveformLevel(column: number, phase: number): number {
  const count = WAVEFORM_LEVELS.length
  const index = (column - phase + count) % count
  const whole = Math.floor(index)
  const level = WAVEFORM_LEVELS[whole]
  if (level === undefined) return 0
  const next = WAVEFORM_LEVELS[(whole + 1) % count]!
  return level + (next - level) * (index - whole)
}
