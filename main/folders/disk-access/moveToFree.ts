import { link, lstat, rename, unlink } from "node:fs/promises"
import type { SeenEntry } from "#shared/desktop/files-layer/ChangeSet.ts"
import { diskError, isMissing, readErrorCode } from "./diskErrors.ts"
import { isAsSeen, toHandleStat } from "./HandleStat.ts"

/** What a volume answers that can't give a file a second name. */
const HAS_NO_LINKS = new Set(["EPERM", "ENOTSUP", "EOPNOTSUPP", "ENOSYS", "EMLINK"])

/** A rename replaces what another program has just saved; a second name for the entry does not. */
export async function moveToFree(from: string, to: string): Promise<void> {
  const stats = await lstat(from)
  // macOS would link to what a link leads to.
  const hasLinks =
    !stats.isDirectory() && !(stats.isSymbolicLink() && process.platform === "darwin")
  if (hasLinks && (await addName(from, to))) {
    await unlink(from)
    return
  }
  const isTaken = await lstat(to).then(
    () => true,
    (error: unknown) => {
      if (isMissing(error)) return false
      throw error
    }
  )
  if (isTaken) throw diskError("EEXIST", "file already exists", to)
  await rename(from, to)
}

/** False when the volume can't. */
async function addName(from: string, to: string): Promise<boolean> {
  try {
    await link(from, to)
    return true
  } catch (error) {
    if (HAS_NO_LINKS.has(readErrorCode(error) ?? "")) return false
    throw error
  }
}

export async function takeAside(place: string, aside: string, seen: SeenEntry): Promise<boolean> {
  try {
    await rename(place, aside)
  } catch (error) {
    if (isMissing(error)) return false
    throw error
  }
  if (isAsSeen(toHandleStat(await lstat(aside, { bigint: true })), seen)) return true
  await moveToFree(aside, place)
  return false
}
