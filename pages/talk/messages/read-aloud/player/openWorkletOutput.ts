import { PLAYBACK_PROCESSOR, type PlaybackOrder } from "#shared/records/read-aloud/index.ts"
// oxlint-disable-next-line import/default -- the build gives the address of the file
import playbackUrl from "../../../../../workers/audio-playback/start.ts?worker&url"

/** Where a player's samples become sound. */
export interface AudioOutput {
  /** Settles once sound comes out. */
  readonly start: () => Promise<void>
  readonly play: (samples: Float32Array) => void
  readonly setSpeed: (speed: number) => void
  readonly setPaused: (isPaused: boolean) => void
  /** Lets the last sounds out when everything was played, and is silent at once otherwise. */
  readonly close: (isAtEnd: boolean) => void
}

export interface AudioOutputOptions {
  readonly sampleRate: number
  /** Many times a second: how much of the input has been played, in seconds. */
  readonly onInputTimeUpdate: (inputTime: number) => void
  readonly onError: (error: unknown) => void
}

export type OpenAudioOutput = (options: AudioOutputOptions) => AudioOutput

/** Plays through an audio worklet: the sound goes on while the page is busy. */
export const openWorkletOutput: OpenAudioOutput = ({ sampleRate, onInputTimeUpdate, onError }) => {
  const context = new AudioContext({ sampleRate })
  const waiting: PlaybackOrder[] = []
  let node: AudioWorkletNode | undefined
  let isPaused = false
  const send = (order: PlaybackOrder): void => {
    if (node) node.port.postMessage(order, "samples" in order ? [order.samples.buffer] : [])
    else waiting.push(order)
  }
  return {
    async start() {
      await context.audioWorklet.addModule(playbackUrl)
      node = new AudioWorkletNode(context, PLAYBACK_PROCESSOR, {
        numberOfInputs: 0,
        outputChannelCount: [1]
      })
      node.port.addEventListener("message", ({ data }: MessageEvent<number>) =>
        onInputTimeUpdate(data)
      )
      node.port.start()
      node.addEventListener("processorerror", onError)
      for (const order of waiting.splice(0)) send(order)
      node.connect(context.destination)
      if (!isPaused) await context.resume()
    },
    play: (samples) => send({ samples }),
    setSpeed: (speed) => send({ speed }),
    setPaused(shouldPause) {
      isPaused = shouldPause
      const change = shouldPause ? context.suspend() : context.resume()
      change.catch(onError)
    },
    close(isAtEnd) {
      if (!isAtEnd) node?.disconnect()
      const { baseLatency, outputLatency } = context
      const leftMs = isAtEnd ? 1000 * (baseLatency + outputLatency) + 100 : 0
      setTimeout(() => void context.close().catch(() => {}), leftMs)
    }
  }
}
