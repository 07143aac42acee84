import { rm } from "node:fs/promises"

/** Helpers of a browser may still write for a moment when it has ended. */
export const eraseFolder = (folder: string): Promise<void> =>
  rm(folder, { recursive: true, force: true, maxRetries: 10, retryDelay: 50 })
