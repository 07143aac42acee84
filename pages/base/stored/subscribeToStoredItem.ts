interface StoredItem {
  readonly key: string
  /** Sent by whoever changes it in this window: the browser tells only the other ones. */
  readonly event: string
}

/** Hears changes of this window and of others. Gives the function that ends it. */
export function subscribeToStoredItem(item: StoredItem, onChange: () => void): () => void {
  const hearStorage = ({ key }: StorageEvent): void => {
    // Without a key, all of the storage was cleared.
    if (key === null || key === item.key) onChange()
  }
  window.addEventListener(item.event, onChange)
  window.addEventListener("storage", hearStorage)
  return () => {
    window.removeEventListener(item.event, onChange)
    window.removeEventListener("storage", hearStorage)
  }
}
