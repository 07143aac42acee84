interface Waiting<Args, Result> {
  args: Args
  readonly outcome: PromiseWithResolvers<Result>
}

/**
 * Runs `work` once at a time. Whoever calls it meanwhile shares one further run, by default with the
 * arguments that came last.
 */
export function oneAtATime<Args extends readonly unknown[], Result>(
  work: (...args: Args) => Promise<Result>,
  combineArgs: (waiting: Args, newest: Args) => Args = (_waiting, newest) => newest
): (...args: Args) => Promise<Result> {
  let isRunning = false
  let waiting: Waiting<Args, Result> | null = null

  async function run(args: Args): Promise<Result> {
    isRunning = true
    try {
      await Promise.resolve()
      return await work(...args)
    } finally {
      isRunning = false
      const next = waiting
      waiting = null
      if (next) run(next.args).then(next.outcome.resolve, next.outcome.reject)
    }
  }
  return (...args) => {
    if (!isRunning) return run(args)
    if (waiting) waiting.args = combineArgs(waiting.args, args)
    else waiting = { args, outcome: Promise.withResolvers() }
    return waiting.outcome.promise
  }
}
