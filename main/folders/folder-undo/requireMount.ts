import type { ApplyJournalRecord } from "#shared/desktop/files-layer/ApplyRecords.ts"
import type { MountedRoot } from "#shared/desktop/files-layer/MountedRoot.ts"
import { diskError, safeDisk } from "../disk-access/index.ts"
import { namesOf } from "../mount-paths/index.ts"

/** Throws while the disk is not plugged in. All files seem to be deleted then, and none is. */
export async function requireMount(
  mountedRoot: MountedRoot,
  records: readonly ApplyJournalRecord[]
): Promise<void> {
  const roots =
    typeof mountedRoot === "string"
      ? [mountedRoot]
      : new Set(records.map(({ entry }) => `${namesOf(entry.path)[0]}:\\`))
  for (const root of roots) {
    if ((await safeDisk.lstat(root))?.isDirectory === true) continue
    throw diskError("ENOENT", "the shared folder is not there", root)
  }
}
