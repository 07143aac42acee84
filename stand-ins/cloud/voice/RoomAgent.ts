import type { AgentChatMessage } from "#shared/service/voiceRoom.ts"

/** Samples a second of what an agent says, and of what it hears, 16 bits each. */
export const VOICE_SAMPLE_RATE = 48_000
export const HEARD_SAMPLE_RATE = 16_000

/** At once. */
export const FRAME_MS = 20

/** Whoever talks with the person in a room. */
export interface RoomAgent {
  /** Its next frame. */
  readonly speak: () => Buffer
  readonly hear: (sound: Uint8Array) => void
  /** The person has gone. */
  readonly leave: () => void
}

export type OpenAgent = (tell: (message: AgentChatMessage) => void) => RoomAgent
