import type { ChangeSet, ChangeSetEntry, SeenEntry } from "#shared/desktop/files-layer/ChangeSet.ts"

/**
 * What a call replaces or removes, though it was refused something of it: `sort a > b; mv b a` would leave nothing
 * of a file that can't be read. Gives its path, or null.
 */
export function findRefusedLoss(
  { entries }: ChangeSet,
  /** Paths by identity. */
  refused: ReadonlyMap<string, string>
): string | null {
  if (refused.size === 0) return null
  for (const entry of entries) {
    const path = refused.get(findLost(entry)?.identity ?? "")
    if (path !== undefined) return path
  }
  return null
}

/**
 * A file that would be empty and was not. `python3 x.py < a > b; mv b a` does that where there is no Python, and
 * so does an option that this shell doesn't have.
 */
export function findEmptied({ entries }: ChangeSet): string | null {
  const emptied = entries.find((entry) => {
    const left = entry.type === "file_modified" ? entry.size : "from" in entry && entry.was?.size
    return left === 0 && (findLost(entry)?.size ?? 0) > 0
  })
  return emptied?.path ?? null
}

/** Programs of a real machine that make a copy. */
const MISSING_COPY = /: (?:7z|bzip2|cpio|dd|install|rar|rsync|scp|xz|zip|zstd): command not found$/m

/** What a call removes, though no copy was made before: `zip -r a.zip a; rm -r a`. */
export function findUncopied({ entries }: ChangeSet, stderr: string): string | null {
  if (!MISSING_COPY.test(stderr)) return null
  const removed = entries.find(({ type }) => type === "file_deleted" || type === "folder_removed")
  return removed?.path ?? null
}

/** The entry whose content is gone after the change. */
function findLost(entry: ChangeSetEntry): SeenEntry | undefined {
  if ("from" in entry) return entry.replaced
  if (entry.type === "file_modified")
    return entry.appendedBytes === undefined ? entry.was : undefined
  return entry.type === "file_deleted" || entry.type === "folder_removed" ? entry.was : undefined
}
