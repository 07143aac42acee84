import { formatByteSize } from "#shared/helpers/values/formatByteSize.ts"
import { ToolRefusalError } from "../calls/toolErrors.ts"
import { isGone, type PendingEntry } from "./PendingEntry.ts"

export interface ChangeSetLimits {
  readonly maxPendingBytes: number
  readonly maxPendingEntries: number
}

/** What one call may hold in memory until it is applied. */
const CHANGE_SET_LIMITS: ChangeSetLimits = {
  maxPendingBytes: 256 * 1000 ** 2,
  maxPendingEntries: 100_000
}

const CHANGE_SET_SPLIT_ADVICE =
  "Split the work into several calls, for example one folder at a time."

function describePassedLimit({
  passed,
  limits
}: {
  readonly passed: "bytes" | "entries"
  readonly limits: ChangeSetLimits
}): string {
  const what =
    passed === "bytes"
      ? `wrote more than ${formatByteSize(limits.maxPendingBytes)}`
      : `changed more than ${limits.maxPendingEntries.toLocaleString("en")} files and folders`
  return `This call ${what}, more than one call can hold, so nothing changed on the user's computer. ${CHANGE_SET_SPLIT_ADVICE}`
}

export interface Holdings {
  /** Counts one entry instead of another. Throws, and counts nothing, when that passes a limit. */
  readonly replace: (previous: PendingEntry | null, next: PendingEntry | null) => void
  /** Throws when so many more entries would pass the limit, before anybody collects them. */
  readonly requireRoomFor: (entryCount: number) => void
  /** Throws again what a limit has refused: a part of a call's work must not pass for the whole. */
  readonly requireWithinLimits: () => void
}

export function createHoldings(limits = CHANGE_SET_LIMITS): Holdings {
  let bytes = 0
  let entries = 0
  let refusal: ToolRefusalError | null = null

  return {
    replace(previous, next) {
      const before = shareOf(previous)
      const after = shareOf(next)
      const passed =
        after.bytes > before.bytes && bytes - before.bytes + after.bytes > limits.maxPendingBytes
          ? "bytes"
          : after.entries > before.entries &&
              entries - before.entries + after.entries > limits.maxPendingEntries
            ? "entries"
            : null
      if (passed !== null) refuse(passed)
      bytes += after.bytes - before.bytes
      entries += after.entries - before.entries
    },
    requireRoomFor(entryCount) {
      if (entries + entryCount > limits.maxPendingEntries) refuse("entries")
    },
    requireWithinLimits() {
      if (refusal !== null) throw refusal
    }
  }

  function refuse(passed: "bytes" | "entries"): never {
    refusal = new ToolRefusalError(describePassedLimit({ passed, limits }))
    throw refusal
  }
}

interface Share {
  readonly bytes: number
  readonly entries: number
}
const NOTHING: Share = { bytes: 0, entries: 0 }

function shareOf(entry: PendingEntry | null): Share {
  // A move counts where it leads to.
  if (entry === null || entry.kind === "moved_away") return NOTHING
  if (isGone(entry)) return { bytes: 0, entries: 1 + (entry.hidden?.length ?? 0) }
  const replaced = shareOf(entry.replaced)
  const written =
    entry.kind === "file"
      ? entry.appended.reduce((sum, chunk) => sum + chunk.length, entry.base?.length ?? 0)
      : 0
  return { bytes: written, entries: 1 + replaced.entries }
}
