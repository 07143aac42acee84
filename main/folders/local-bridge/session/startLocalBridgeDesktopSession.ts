import { LocalBridgeDesktopSession, type SessionOptions } from "./LocalBridgeDesktopSession.ts"

export interface StartOptions extends SessionOptions {
  /** Gives the session up while it still starts. */
  readonly signal?: AbortSignal
}

/** Fails with a `LocalBridgeOpenError`, as a rule. */
export async function startLocalBridgeDesktopSession({
  signal,
  ...options
}: StartOptions): Promise<LocalBridgeDesktopSession> {
  signal?.throwIfAborted()
  const session = new LocalBridgeDesktopSession(options)
  const close = () => session.close()
  signal?.addEventListener("abort", close)
  try {
    await session.start()
  } finally {
    signal?.removeEventListener("abort", close)
  }
  return session
}
