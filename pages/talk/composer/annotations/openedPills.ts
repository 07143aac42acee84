type Listener = (openedId: string) => void

const listeners = new Set<Listener>()

/** One card is open at a time: the others close when they hear of it. */
export function notifyAnnotationPillOpen(id: string): void {
  for (const listener of listeners) listener(id)
}

export function onAnnotationPillOpen(listener: Listener): () => void {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}
