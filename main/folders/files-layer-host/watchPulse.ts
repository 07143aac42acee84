/** A folder in the cloud may keep the process waiting for a while; half a minute is too long. */
export const FILES_LAYER_WATCHDOG = { pingIntervalMs: 5000, maxUnansweredPings: 5 } as const

export interface Pulse {
  /** The process has answered. */
  readonly answered: () => void
  readonly stop: () => void
}

/** Asks again and again whether the process is still there, until it has been silent for too long. */
export function watchPulse({
  ping,
  onSilence
}: {
  readonly ping: () => void
  readonly onSilence: (unansweredPings: number) => void
}): Pulse {
  let unansweredPings = 0
  const timer = setInterval(() => {
    if (unansweredPings < FILES_LAYER_WATCHDOG.maxUnansweredPings) {
      unansweredPings++
      ping()
    } else onSilence(unansweredPings)
  }, FILES_LAYER_WATCHDOG.pingIntervalMs)
  return {
    answered: () => void (unansweredPings = 0),
    stop: () => clearInterval(timer)
  }
}
