/*
 * Feeds a stream into an analyser in an audio context of its own and measures on request; the
 * caller must call stop to close that context.
 */
import { readLoudness } from "../../../parts/voice/index.ts"

/** From 0 to 1, at the moment of the question. */
export function followLoudness(stream: MediaStream): {
  readonly read: () => number
  readonly stop: () => void
} {
  const context = new AudioContext()
  const analyser = new AnalyserNode(context, { fftSize: 1024 })
  context.createMediaStreamSource(stream).connect(analyser)
  const samples = new Float32Array(analyser.fftSize)
  return { read: () => readLoudness(analyser, samples), stop: () => void context.close() }
}
