/** Named channels between the overlay and the main process, for what is too large for a command. */
export const DictationChannels = {
  /** Request: a `DictatedSound`. Answered once it is on the disk. */
  SAVE_SOUND: "dictation:save-sound"
} as const

/** The next second of a dictation. All of them in a row are the file. */
export interface DictatedSound {
  readonly sessionId: string
  /** From 0 on. One that comes again is written once. */
  readonly index: number
  readonly bytes: Uint8Array
}

/** What the overlay's bridge gives its page. */
export interface DictationAPI {
  readonly saveSound: (sound: DictatedSound) => Promise<void>
}
