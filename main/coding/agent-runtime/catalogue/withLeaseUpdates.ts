/*
 * Lays lease changes over the leases known so far and returns a new list.
 */
import type { SessionLease } from "#shared/desktop/agent-runtime/catalogue.ts"

/** The sessions that somebody holds, after the changes. */
export function withLeaseUpdates(
  held: readonly SessionLease[],
  updates: readonly SessionLease[]
): SessionLease[] {
  // Updates come last and win; a null holder then drops the session.
  const holders = new Map(
    [...held, ...updates].map(({ sessionId, leaseHolder }) => [sessionId, leaseHolder])
  )
  return [...holders]
    .filter(([, leaseHolder]) => leaseHolder !== null)
    .map(([sessionId, leaseHolder]) => ({ sessionId, leaseHolder }))
}
