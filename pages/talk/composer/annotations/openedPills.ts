import { Listeners } from "#shared/helpers/values/Listeners.ts"

type Listener = (openedId: string) => void

const listeners = new Listeners<[openedId: string]>()

/** One card is open at a time: the others close when they hear of it. */
export function notifyAnnotationPillOpen(id: string): void {
  listeners.tell(id)
}

export function onAnnotationPillOpen(listener: Listener): () => void {
  return listeners.subscribe(listener)
}
