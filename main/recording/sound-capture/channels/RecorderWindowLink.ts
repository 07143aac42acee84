/** What sound capture asks of the small window that shows a recording. Channels are those of `RecordingChannels`. */
export interface RecorderWindowLink {
  readonly isThere: () => boolean
  /** Resolves when its page can be talked to. */
  readonly whenLoaded: () => Promise<void>
  readonly sendToRecordingWindow: (channel: string, payload?: unknown) => void
  /** What its own page says, and no other one. */
  readonly onMessage: (listener: (channel: string, payload: unknown) => void) => () => void
  /** The page was loaded again: what it heard with is gone. */
  readonly onReloaded: (listener: () => void) => () => void
  /** Browsers let only a page in front ask for the speakers' sound. Returns how to give the keyboard back. */
  readonly focusRecordingWindowForCaptureStart: () => () => void
}
