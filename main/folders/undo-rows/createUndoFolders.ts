import { mkdir, readdir } from "node:fs/promises"
import { join } from "node:path"
import { oneAtATime } from "#shared/helpers/values/oneAtATime.ts"
import type { Logger } from "../../base/telemetry/index.ts"
import { readErrorCode } from "../disk-access/index.ts"
import { recoverCutApplies, reserveRoom } from "../folder-undo/index.ts"

/** The undo folders of all accounts. Records name a chat and no account, so each has one of its own. */
export interface UndoFolders {
  /** Ends what earlier runs of the app have left half done, for whomever it was. */
  readonly recover: () => Promise<void>
  /** For new changes. Waits until nothing is half done, as they would build on it. */
  readonly open: (account: string) => Promise<string>
  readonly pathOf: (account: string) => string
}

export function createUndoFolders({
  home,
  log
}: {
  readonly home: string
  readonly log: Logger
}): UndoFolders {
  /** Null until somebody has looked. What is on a disk that is unplugged now waits for the next time. */
  let unsettled: readonly string[] | null = null

  const recover = oneAtATime(async () => {
    const left: string[] = []
    for (const account of unsettled ?? (await listFolders(home))) {
      try {
        await recoverCutApplies(join(home, account))
      } catch (error) {
        log.warn("Local Folder changes of an earlier run are still half done", { error })
        left.push(account)
      }
    }
    unsettled = left
  })

  return {
    recover,
    async open(account) {
      await recover()
      const undoFolder = join(home, account)
      await mkdir(undoFolder, { recursive: true, mode: 0o700 })
      try {
        await reserveRoom(undoFolder)
      } catch (error) {
        log.warn("No room could be set aside for undo records", { error })
      }
      return undoFolder
    },
    pathOf: (account) => join(home, account)
  }
}

async function listFolders(folder: string): Promise<readonly string[]> {
  try {
    const entries = await readdir(folder, { withFileTypes: true })
    return entries.filter((entry) => entry.isDirectory()).map(({ name }) => name)
  } catch (error) {
    if (readErrorCode(error) === "ENOENT") return []
    throw error
  }
}
