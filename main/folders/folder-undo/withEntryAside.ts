import { type HandleStat, readErrorCode, safeDisk, toSeenEntry } from "../disk-access/index.ts"
import { swapped } from "./swapped.ts"

interface EntryToTakeAside {
  readonly diskPath: string
  readonly asidePath: string
  /** What stood there at the last look. Another entry stays, and the work is not done. */
  readonly checked: HandleStat
}

/** Does something with an entry that nobody else can reach. When it fails, the entry goes back. */
export async function withEntryAside<Value>(
  { diskPath, asidePath, checked }: EntryToTakeAside,
  work: () => Promise<Value>
): Promise<Value> {
  const entry = { path: diskPath, aside: asidePath, seen: toSeenEntry(checked) }
  if (!(await safeDisk.takeAside(entry))) throw swapped(diskPath)
  try {
    return await work()
  } catch (error) {
    await insist(() => safeDisk.moveToFree(asidePath, diskPath))
    throw error
  }
}

/** More than a program needs that swaps a folder and a link as fast as it can. */
const MAX_ATTEMPTS = 50

/** For the last part of a work that would leave a mess: a link on the way may be there for an instant only. */
export async function insist(work: () => Promise<void>): Promise<void> {
  for (let attempt = 0; attempt < MAX_ATTEMPTS; attempt++) {
    try {
      await work()
      return
    } catch (error) {
      if (readErrorCode(error) !== "ELOOP") return
    }
  }
}
