const DROPOUT_SILENCE_MS = 30_000
const MAX_DROPOUT_RESTARTS = 3

export interface DropoutWatch {
  readonly recordChunk: (isDigitalSilence: boolean) => void
  readonly reset: () => void
}

/** macOS sometimes goes on with nothing but zeros: even a quiet call has more than that. */
export function createDropoutWatch({
  now = Date.now,
  onDropout
}: {
  readonly now?: () => number
  /** With the number of restarts asked for so far. */
  readonly onDropout: (count: number) => void
}): DropoutWatch {
  let lastSoundAt: number | null = null
  let restarts = 0
  let lastRestartAt = -Infinity
  return {
    recordChunk(isDigitalSilence) {
      const time = now()
      if (!isDigitalSilence) {
        lastSoundAt = time
        return
      }
      if (lastSoundAt === null || time - lastSoundAt < DROPOUT_SILENCE_MS) return
      if (restarts >= MAX_DROPOUT_RESTARTS || time - lastRestartAt < DROPOUT_SILENCE_MS) return
      restarts += 1
      lastRestartAt = time
      onDropout(restarts)
    },
    reset() {
      lastSoundAt = null
      restarts = 0
      lastRestartAt = -Infinity
    }
  }
}
