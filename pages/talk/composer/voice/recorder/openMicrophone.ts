import {
  PCM_PROCESSOR,
  type PcmProcessorOptions
} from "#shared/desktop/voice-input/pcmProcessor.ts"
import { SAMPLE_RATE } from "#shared/records/meetings/audioChannels.ts"
// oxlint-disable-next-line import/default -- the build gives the address of the file
import processorUrl from "../../../../../workers/pcm-capture/start.ts?worker&url"
import { readLoudness } from "../../../../parts/voice/index.ts"

/** 80 ms. The last chunk of all is never full, and what was said in it is lost: it has to be short. */
const CHUNK_FRAMES = 1280
/** A microphone that was unplugged gives no more chunks. */
const LAST_CHUNK_WAIT_MS = 200

export interface Microphone {
  readonly stream: MediaStream
  /** How loud it is now, from 0 to 1. */
  readonly readLevel: () => number
  /** Resolves once all that was said before has been handed over. */
  readonly untilHeard: () => Promise<void>
  readonly close: () => void
}

export interface MicrophoneListener {
  /** Samples of 16 bits, for one ear. */
  readonly onChunk: (chunk: ArrayBuffer) => void
  /** It was unplugged, or taken away. */
  readonly onEnded: () => void
}

export async function openMicrophone({
  onChunk,
  onEnded
}: MicrophoneListener): Promise<Microphone> {
  const context = new AudioContext({ sampleRate: SAMPLE_RATE })
  const opening = navigator.mediaDevices.getUserMedia({
    audio: { channelCount: 1, echoCancellation: true, noiseSuppression: true }
  })
  let tellHeard: (() => void) | null = null
  const closeContext = () => void context.close().catch(() => {})
  try {
    await context.audioWorklet.addModule(processorUrl)
  } catch (error) {
    closeContext()
    opening.then(stopTracks, () => {})
    throw error
  }
  const stream = await opening.catch((error: unknown) => {
    closeContext()
    throw error
  })
  const processorOptions: PcmProcessorOptions = { chunkFrames: CHUNK_FRAMES }
  const processor = new AudioWorkletNode(context, PCM_PROCESSOR, {
    numberOfOutputs: 0,
    processorOptions
  })
  processor.port.addEventListener("message", ({ data }: MessageEvent<ArrayBuffer>) => {
    onChunk(data)
    tellHeard?.()
  })
  processor.port.start()
  const analyser = new AnalyserNode(context, { fftSize: 512 })
  const source = context.createMediaStreamSource(stream)
  source.connect(processor)
  source.connect(analyser)
  const samples = new Float32Array(analyser.fftSize)
  stream.getAudioTracks()[0]?.addEventListener("ended", onEnded)
  await context.resume()
  return {
    stream,
    readLevel: () => readLoudness(analyser, samples),
    untilHeard: () =>
      new Promise((resolve) => {
        tellHeard = resolve
        setTimeout(resolve, LAST_CHUNK_WAIT_MS)
      }),
    close() {
      stopTracks(stream)
      closeContext()
    }
  }
}

function stopTracks(stream: MediaStream): void {
  for (const track of stream.getTracks()) track.stop()
}
