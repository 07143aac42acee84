/**
 * Reads all sources at once and waits until each has settled, then returns the answers in the
 * order of the sources. Failures go to the callback as long as something answered.
 */
export interface Source<Value> {
  /** "cloud" or "local". */
  readonly source: string
  readonly read: () => Promise<Value>
}

/** What those say that answer. Only when none does, it is a failure: that of the first. */
export async function readAvailableSources<Value>({
  onPartialFailure,
  sources
}: {
  readonly onPartialFailure: (source: string, failure: unknown) => void
  readonly sources: readonly Source<Value>[]
}): Promise<{ readonly source: string; readonly value: Value }[]> {
  const outcomes = await Promise.allSettled(sources.map(({ read }) => read()))
  const answers: { readonly source: string; readonly value: Value }[] = []
  const failures: { readonly source: string; readonly reason: unknown }[] = []
  for (const [index, outcome] of outcomes.entries()) {
    // Settled outcomes keep the order of the sources, so the index finds the name.
    const { source } = sources[index]!
    if (outcome.status === "fulfilled") answers.push({ source, value: outcome.value })
    else failures.push({ source, reason: outcome.reason })
  }
  const [first] = failures
  // Thrown before the callback runs. With no sources there is no failure either, and the result is
  // empty.
  if (first && answers.length === 0) throw first.reason
  for (const { source, reason } of failures) onPartialFailure(source, reason)
  return answers
}
