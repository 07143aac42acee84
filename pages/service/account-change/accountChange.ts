/** Something of a page that belongs to one account: a store, or a reply that is being written. */
export interface KeptForAccount {
  /** Ends what still runs for the account. */
  readonly stop?: () => void
  /** Forgets what was kept of it. */
  readonly reset?: () => void
}

const kept = new Set<KeptForAccount>()

/** Makes an account's things go with it. Gives the function that takes this one out. */
export function keepForAccount(thing: KeptForAccount): () => void {
  kept.add(thing)
  return () => void kept.delete(thing)
}

export function stopAccountWork(): void {
  for (const { stop } of kept) stop?.()
}

export function resetSessionStores(): void {
  for (const { reset } of kept) reset?.()
}
