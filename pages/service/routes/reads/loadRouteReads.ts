export interface RouteReads {
  /** What the page needs before it shows. */
  readonly required: readonly Promise<unknown>[]
  /** What the page uses later; they have only been started. */
  readonly deferred?: readonly Promise<unknown>[]
}

/**
 * Waits for what a page needs. A read that failed fails nobody here: the page finds the failure in the
 * query cache, beside what it could read, and shows it.
 */
export async function loadRouteReads({ required, deferred = [] }: RouteReads): Promise<void> {
  for (const read of deferred) read.catch(() => {})
  await Promise.allSettled(required)
}
