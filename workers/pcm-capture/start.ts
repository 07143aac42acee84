/*
 * Runs in the audio thread, gathers the first channel of the first input into chunks, and
 * transfers each full one through the port.
 */
import {
  PCM_PROCESSOR,
  type PcmProcessorOptions
} from "#shared/desktop/voice-input/pcmProcessor.ts"
import { PcmChunks } from "./PcmChunks.ts"

/** Hands what it hears over to the page. */
class PcmProcessor extends AudioWorkletProcessor {
  readonly #chunks: PcmChunks

  constructor({ processorOptions }: { readonly processorOptions: PcmProcessorOptions }) {
    super()
    this.#chunks = new PcmChunks(processorOptions.chunkFrames, (chunk) =>
      this.port.postMessage(chunk, [chunk])
    )
  }

  process([input]: readonly (readonly Float32Array[])[]): boolean {
    const channel = input?.[0]
    if (channel) this.#chunks.add(channel)
    // True keeps the processor alive while no input is connected.
    return true
  }
}

registerProcessor(PCM_PROCESSOR, PcmProcessor)
