/** Fulfils after the delay. Rejects with the reason of the abort when that comes first. */
export async function waitForChatStreamResume(signal: AbortSignal, delayMs: number): Promise<void> {
  const { timedOut } = startChatStreamResumeConnectTimeout(signal, delayMs)
  await timedOut
}

export interface ConnectTimeout {
  readonly timedOut: Promise<void>
  /** After it `timedOut` never settles. */
  readonly cancel: () => void
}

/** For the caller to race against a connection, and to cancel as soon as that one answers. */
export function startChatStreamResumeConnectTimeout(
  signal: AbortSignal,
  delayMs: number
): ConnectTimeout {
  const { promise, resolve, reject } = Promise.withResolvers<void>()
  if (signal.aborted) {
    reject(toAbortError(signal))
    return { timedOut: promise, cancel: () => {} }
  }
  const abort = (): void => {
    cancel()
    reject(toAbortError(signal))
  }
  const timer = setTimeout(() => {
    cancel()
    resolve()
  }, delayMs)
  const cancel = (): void => {
    clearTimeout(timer)
    signal.removeEventListener("abort", abort)
  }
  signal.addEventListener("abort", abort)
  return { timedOut: promise, cancel }
}

function toAbortError({ reason }: AbortSignal): Error {
  return reason instanceof Error ? reason : new DOMException(String(reason), "AbortError")
}
