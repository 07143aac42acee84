/** The two sides of a recorded meeting: the user's microphone, and what the speakers play of the others. */
export const DESKTOP_AUDIO_CHANNELS = ["audio_in", "audio_out"] as const

export type DesktopAudioChannel = (typeof DESKTOP_AUDIO_CHANNELS)[number]

/** Samples a second of all sound on its way to a transcript, 16 bits each, for one ear. */
export const SAMPLE_RATE = 16_000

/**
 * The length of one frame. Frames of both channels are numbered from the beginning of the recording, and a number
 * times this is the frame's place in it: so words keep their time, whatever was lost on the way.
 */
export const FRAME_DURATION_MS = 100

/** In one frame, of 16 bits each. */
export const FRAME_SAMPLES = (SAMPLE_RATE * FRAME_DURATION_MS) / 1000
