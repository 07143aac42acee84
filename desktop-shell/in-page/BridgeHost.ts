export interface BridgeMessage {
  readonly data: unknown
  readonly ports: readonly MessagePort[]
}

/**
 * What a bridge script has and the page's own scripts have not: the plain channels to the main
 * process. The script runs in the page's world, before the page's scripts, inside a function that
 * gets this object as `desktopShell`; what it wants the page to have it places on `window`.
 */
export interface BridgeHost {
  /** One way. */
  send(channel: string, ...args: unknown[]): void
  /** Asks the one handler of the channel; rejects with the message that it threw. */
  invoke(channel: string, ...args: unknown[]): Promise<unknown>
  on(channel: string, listener: (message: BridgeMessage) => void): () => void
}
