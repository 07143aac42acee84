import { z } from "zod"

/** Below the address that `client.env` names for it. */
export const VOICE_INPUT_PATH = "/speech/transcription"

const clientMessage = z.discriminatedUnion("type", [
  /** The first one: how the sound comes. */
  z.object({ type: z.literal("session.update"), sampleRate: z.int() }),
  /** Samples of 16 bits, little-endian, for one ear, as base64. */
  z.object({ type: z.literal("audio.append"), audio: z.base64() }),
  /** Nothing more is said. The whole text comes, and the service closes the connection. */
  z.object({ type: z.literal("audio.end") })
])
export type VoiceInputClientMessage = z.infer<typeof clientMessage>

const serviceMessage = z.discriminatedUnion("type", [
  z.object({ type: z.literal("session.created") }),
  z.object({ type: z.literal("session.updated") }),
  /** The next words, with the spaces between them. */
  z.object({ type: z.literal("transcription.text.delta"), text: z.string() }),
  /** All that was said, put right. */
  z.object({ type: z.literal("transcription.done"), text: z.string() }),
  z.object({ type: z.literal("error"), error: z.object({ message: z.string() }) })
])
export type VoiceInputServiceMessage = z.infer<typeof serviceMessage>

/** Somebody speaks into a message, and reads the words meanwhile. */
export const voiceInputMessages = { client: clientMessage, service: serviceMessage }
