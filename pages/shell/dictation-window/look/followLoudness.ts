/** People speak at a tenth of what a microphone can take, and ears hear that as half as loud. */
const GAIN = 2.5

/** From 0 to 1, at the moment of the question. */
export function followLoudness(stream: MediaStream): {
  readonly read: () => number
  readonly stop: () => void
} {
  const context = new AudioContext()
  const analyser = new AnalyserNode(context, { fftSize: 1024 })
  context.createMediaStreamSource(stream).connect(analyser)
  const samples = new Float32Array(analyser.fftSize)
  return {
    read() {
      analyser.getFloatTimeDomainData(samples)
      const energy = samples.reduce((sum, sample) => sum + sample * sample, 0)
      return Math.min(1, GAIN * (energy / samples.length) ** 0.25)
    },
    stop: () => void context.close()
  }
}
