import { orAborted } from "../base/waits/index.ts"

/** Shorter once the signal is aborted. */
export const pause = (ms: number, signal: AbortSignal): Promise<void> =>
  orAborted(new Promise<void>((resolve) => setTimeout(resolve, ms).unref()), signal).catch(() => {})
