let endLast: (() => void) | null = null

/**
 * One part of a page listens at a time: the last one is told to end, or it would hear what is meant for this one.
 * Gives the function to call once this one has ended.
 */
export function takeMicrophone(end: () => void): () => void {
  const endBefore = endLast
  endLast = end
  endBefore?.()
  return () => {
    if (endLast === end) endLast = null
  }
}
