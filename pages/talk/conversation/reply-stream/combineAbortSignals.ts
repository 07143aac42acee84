/** Aborts when any of them does, with its reason. */
export function combineAbortSignals(signals: readonly AbortSignal[]): AbortSignal {
  const [first, ...others] = signals
  return first && others.length === 0 ? first : AbortSignal.any([...signals])
}
