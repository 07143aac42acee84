/** Somebody who speaks as usual into a microphone is about that loud. */
const USUAL_VOICE = 0.12

/** How loud it is at the moment, from 0 to 1. `samples` takes what the analyser has heard last. */
export function readLoudness(analyser: AnalyserNode, samples: Float32Array<ArrayBuffer>): number {
  analyser.getFloatTimeDomainData(samples)
  const power = samples.reduce((sum, sample) => sum + sample ** 2, 0) / samples.length
  return Math.min(1, Math.sqrt(power) / USUAL_VOICE)
}
