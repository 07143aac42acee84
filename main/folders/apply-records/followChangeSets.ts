type Listener = (recordsFolder: string) => void

const listeners = new Set<Listener>()

/** Tells of each change set that was filed, has changed or has gone. Gives the function that ends it. */
export function followChangeSets(listener: Listener): () => void {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

/** Once the disk has it. */
export function tellOfChangeSet(recordsFolder: string): void {
  for (const listener of listeners) listener(recordsFolder)
}
