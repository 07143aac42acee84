import type { MessageKey } from "../chat/index.ts"

/** Where the service speaks a message. It answers with samples as they are made. */
export const readAloudPath = "/api/speech"

export interface ReadAloudRequest extends MessageKey {
  readonly chatId: string
}

export const getReadAloudUrl = ({ chatId, id, version }: ReadAloudRequest): string =>
  `${readAloudPath}?chatId=${encodeURIComponent(chatId)}&id=${encodeURIComponent(id)}&version=${version}`

/** One channel of samples with 16 bits, the lower 8 first. */
export const SPEECH_SAMPLE_RATE = 24_000

/** By which the page finds its processor in the audio worklet. */
export const PLAYBACK_PROCESSOR = "speech-playback"

export type PlaybackOrder = { readonly samples: Float32Array } | { readonly speed: number }
