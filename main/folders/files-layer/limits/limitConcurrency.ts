export type LimitedRunner = <Result>(operation: () => Promise<Result>) => Promise<Result>

/** Runs so many operations at once. The others wait, in the order in which they came. */
export function limitConcurrency(limit: number): LimitedRunner {
  let running = 0
  const waiting: (() => void)[] = []

  return async (operation) => {
    if (running < limit) running++
    // Whoever ends hands its place over, so nobody who comes just then gets in between.
    else await new Promise<void>((resolve) => void waiting.push(resolve))
    try {
      return await operation()
    } finally {
      const next = waiting.shift()
      if (next) next()
      else running--
    }
  }
}
