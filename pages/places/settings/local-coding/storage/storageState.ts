import type { StorageEvent, StorageUsage } from "#shared/desktop/local-code-storage/rpc.ts"

/** Null before anything was heard. */
export type StorageState =
  | null
  | { readonly status: "unavailable"; readonly message: string }
  | { readonly status: "ready"; readonly usage: StorageUsage; readonly receivedAt: number }

/** Figures that are older than this are measured again when somebody looks. */
const OLD_MS = 5 * 60_000

export function afterEvent(
  previous: StorageState,
  event: StorageEvent,
  receivedAt: number
): StorageState {
  if (event.type === "backendGone") {
    return { status: "unavailable", message: "The local app server stopped" }
  }
  const usage = event.type === "read" ? event.usage : withLatest(previous, event.update)
  return { status: "ready", usage, receivedAt }
}

/** A scan that has only begun may have no figures yet: the last ones stay. */
function withLatest(previous: StorageState, update: StorageUsage): StorageUsage {
  if (previous?.status !== "ready") return update
  const { status, snapshot, disk, stale } = update
  return { ...previous.usage, status, snapshot: snapshot ?? previous.usage.snapshot, disk, stale }
}

export interface DuringRead {
  /** The main process has sent everything anew since the question. */
  readonly supersededByMain?: boolean
  readonly updatedDuringRead?: boolean
}

/** What to show after an answer, which can be older than what was heard meanwhile. */
export function afterRead(
  previous: StorageState,
  usage: StorageUsage,
  receivedAt: number,
  { supersededByMain = false, updatedDuringRead = false }: DuringRead = {}
): { readonly state: StorageState; readonly shouldRefresh: boolean } {
  if (supersededByMain) return { state: previous, shouldRefresh: false }
  if (previous?.status === "ready") {
    const known = previous.usage
    const isKnownBetter =
      isNewer(known, usage) || (updatedDuringRead && measuredAt(known) === measuredAt(usage))
    if (isKnownBetter) return { state: previous, shouldRefresh: isOld(known, receivedAt) }
  }
  return { state: { status: "ready", usage, receivedAt }, shouldRefresh: isOld(usage, receivedAt) }
}

const measuredAt = ({ snapshot }: StorageUsage): number => snapshot?.measuredAt ?? -Infinity

const isNewer = (one: StorageUsage, other: StorageUsage): boolean =>
  measuredAt(one) > measuredAt(other)

const isOld = (usage: StorageUsage, nowMs: number): boolean =>
  usage.status !== "refreshing" && (usage.stale || nowMs - measuredAt(usage) > OLD_MS)
