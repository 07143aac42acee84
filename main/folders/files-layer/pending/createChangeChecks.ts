import { OWNER_WRITE_BIT } from "../../disk-access/index.ts"
import type { PendingChanges } from "./createPendingChanges.ts"
import type { LayerDisk } from "./LayerDisk.ts"
import { fsError } from "./layerErrors.ts"
import type { ChangeKind, PresentEntry } from "./PendingEntry.ts"

/** What each operation changes about an entry. */
const CHANGE_KINDS = {
  write: "content",
  append: "content",
  rm: "removal",
  chmod: "mode",
  utimes: "times"
} as const satisfies Readonly<Record<string, ChangeKind>>
export type ChangeOperation = keyof typeof CHANGE_KINDS

/** Asks the disk, once for each kind of change, whether it will take it. */
export interface ChangeChecks {
  /** For an entry that nothing is pending for yet. */
  readonly firstChange: (diskKey: string, operation: ChangeOperation) => Promise<Set<ChangeKind>>
  readonly laterChange: (change: {
    readonly key: string
    readonly entry: PresentEntry
    readonly operation: ChangeOperation
  }) => Promise<void>
}

export function createChangeChecks(
  folder: Pick<LayerDisk, "checkChange">,
  pending: Pick<PendingChanges, "diskPathOf">
): ChangeChecks {
  async function firstChange(diskKey: string, operation: ChangeOperation) {
    await folder.checkChange(diskKey, operation)
    return new Set<ChangeKind>([CHANGE_KINDS[operation]])
  }

  return {
    firstChange,
    async laterChange({ key, entry, operation }) {
      const kind = CHANGE_KINDS[operation]
      const diskKey = diskKeyOf(entry, pending.diskPathOf(key))
      const mode = pendingModeOf(entry, diskKey)
      if (kind === "content" && mode !== null) {
        checkModeAllowsWrite(mode, operation, key)
        return
      }
      if (diskKey === null || entry.checked.has(kind)) return
      for (const checked of await firstChange(diskKey, operation)) entry.checked.add(checked)
    }
  }
}

/** Permissions that the call has set, and the disk knows nothing of. */
function pendingModeOf(entry: PresentEntry, diskKey: string | null): number | null {
  if (entry.kind === "special") return null
  return entry.metadata.mode ?? (diskKey === null ? entry.stat.mode : null)
}

function checkModeAllowsWrite(mode: number, operation: string, key: string): void {
  // No permissions keep the system's administrator out.
  if (process.geteuid?.() === 0) return
  if ((mode & OWNER_WRITE_BIT) === 0) throw fsError("EACCES", operation, key)
}

/** Null for an entry that has nothing of its own on disk. */
function diskKeyOf(entry: PresentEntry, diskPath: string): string | null {
  if (entry.kind !== "special" && entry.onDisk !== null) return diskPath
  return entry.origin?.type === "moved" ? entry.origin.key : null
}
