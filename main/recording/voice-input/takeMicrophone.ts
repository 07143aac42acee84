let endLast: (() => void) | null = null

/**
 * One part of the app writes down or answers what people say: the last one is told to end, or both would do so.
 * Gives the function to call once this one listens no more.
 */
export function takeMicrophone(end: () => void): () => void {
  const endBefore = endLast
  endLast = end
  endBefore?.()
  return () => {
    if (endLast === end) endLast = null
  }
}
