/** By which the page finds its processor in the audio worklet. */
export const PCM_PROCESSOR = "pcm-processor"

export interface PcmProcessorOptions {
  /** So many samples come at once. */
  readonly chunkFrames: number
}
