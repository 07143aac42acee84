/** What a session's frame scripts have, in the page's world: plain channels to the main process. */
export interface FrameScriptHost {
  /** One way. What JSON lacks does not arrive. */
  send(channel: string, ...args: unknown[]): void
  on(channel: string, listener: (data: unknown) => void): () => void
}

export type FrameMessage = readonly [channel: string, ...args: unknown[]]

/** A frame script sent something. */
export interface FrameReport {
  readonly type: "message"
  readonly message: FrameMessage
}

/** Hands their port from the shell's world to the page's. */
export const frameHandOverEvent = "desktop-shell-frame"
