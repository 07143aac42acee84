/** What one moment of the microphone has to do with what the speakers played. */
export interface EchoAnalysis {
  /** How closely the microphone follows the speakers: 1 is exactly. */
  readonly correlation: number
  /** The share of the microphone's sound that the speakers don't explain. */
  readonly residualRatio: number
  readonly explainedRatio: number
  readonly rms: number
  readonly systemRms: number
  /** Null when the speakers are silent. */
  readonly micToSystemRatio: number | null
}

export type EchoState =
  /** The microphone hears its user, or nothing. */
  | "clean_local"
  /** The microphone hears the speakers. */
  | "suspected_render_bleed"
  /** It hears both. */
  | "double_talk"

/** As quiet as a silent room. */
const MIN_MIC_RMS = 0.001
export const MIN_SYSTEM_RMS = 0.001
const DOUBLE_TALK_CORRELATION = 0.15
const DOUBLE_TALK_EXPLAINED = 0.02
const DOUBLE_TALK_RESIDUAL = 0.3
const DOUBLE_TALK_MIC_TO_SYSTEM_RATIO = 1.3

export function resolveState(analysis: EchoAnalysis): EchoState {
  const { correlation, residualRatio, explainedRatio, rms, systemRms, micToSystemRatio } = analysis
  if (rms < MIN_MIC_RMS || systemRms < MIN_SYSTEM_RMS) return "clean_local"
  if (
    correlation >= 0.6 &&
    residualRatio <= 0.45 &&
    explainedRatio >= 0.5 &&
    (micToSystemRatio === null || micToSystemRatio <= 1.3)
  ) {
    return "suspected_render_bleed"
  }
  const isBoth =
    correlation >= DOUBLE_TALK_CORRELATION &&
    explainedRatio >= DOUBLE_TALK_EXPLAINED &&
    (residualRatio >= DOUBLE_TALK_RESIDUAL ||
      (micToSystemRatio !== null && micToSystemRatio >= DOUBLE_TALK_MIC_TO_SYSTEM_RATIO))
  return isBoth ? "double_talk" : "clean_local"
}
