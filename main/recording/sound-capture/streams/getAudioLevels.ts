import { NUM_BANDS, type AudioLevels } from "#shared/desktop/recording/states.ts"
import { toSamples } from "./samples.ts"

/** Speech seldom reaches a quarter of what a microphone can take. */
const AUDIO_MIX = { LEVEL_AMPLIFICATION: 4 } as const

export const createEmptyLevels = (): AudioLevels => Array.from({ length: NUM_BANDS }, () => 0)

/** How loud each of `NUM_BANDS` slices of a piece of sound is, one after the other. */
export function getAudioLevels(chunk: Uint8Array | null): AudioLevels {
  if (!chunk?.length) return createEmptyLevels()
  const samples = toSamples(chunk)
  const sliceLength = Math.floor(samples.length / NUM_BANDS)
  return Array.from({ length: NUM_BANDS }, (_, band) => {
    let peak = 0
    for (let index = band * sliceLength; index < (band + 1) * sliceLength; index++) {
      peak = Math.max(peak, Math.abs(samples[index]!))
    }
    return Math.min(1, (peak / 32_768) * AUDIO_MIX.LEVEL_AMPLIFICATION)
  })
}
