/** Something of a page that belongs to one account: a store, or a reply that is being written. */
export interface KeptForAccount {
  /** Sends what the service does not have yet. The person is about to be moved. */
  readonly save?: () => Promise<unknown>
  /** Sends nothing while it is held: the service would take it for the next account's. */
  readonly hold?: (isHeld: boolean) => void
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

/** What is unsaved gets this long to arrive before the person is moved. */
const saveLimitMs = 3000

export async function saveAccountWork(): Promise<void> {
  const { promise: limit, resolve } = Promise.withResolvers<void>()
  const timer = setTimeout(resolve, saveLimitMs)
  await Promise.race([
    limit,
    Promise.allSettled([...kept].map(({ save }) => Promise.resolve(save?.())))
  ])
  clearTimeout(timer)
}

export function holdAccountWork(isHeld: boolean): void {
  for (const { hold } of kept) hold?.(isHeld)
}

export function stopAccountWork(): void {
  for (const { stop } of kept) stop?.()
}

export function resetSessionStores(): void {
  for (const { reset } of kept) reset?.()
}
