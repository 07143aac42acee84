import { Option, Schema } from "effect"
import { dirname } from "node:path"
import { FiledChangeTitle } from "#shared/desktop/computer-access/ChangeTitle.ts"
import type { AppliedChangeSet } from "#shared/desktop/files-layer/ApplyRecords.ts"
import { oneAtATime } from "#shared/helpers/values/oneAtATime.ts"
import {
  ApplyRecordsDamaged,
  followChangeSets,
  readChangeSet,
  readUndoFolder
} from "../apply-records/index.ts"
import type { FiledUndo } from "./FiledUndo.ts"

/**
 * Knows what can be undone without asking the disk each time: every call that ever changed something has left a
 * change set there.
 */
export interface UndoMemory {
  /** All of an undo folder as it is now, the oldest first. */
  readonly readFiledUndos: (undoFolder: string) => Promise<readonly FiledUndo[]>
}

interface KnownFolder {
  readonly read: () => Promise<readonly FiledUndo[]>
  /** The change set in these records is another one now. */
  readonly noteChange: (recordsFolder: string) => void
}

/** Lives as long as the app. */
export function createUndoMemory(): UndoMemory {
  const folders = new Map<string, KnownFolder>()
  followChangeSets((recordsFolder) => {
    folders.get(dirname(recordsFolder))?.noteChange(recordsFolder)
  })

  return {
    readFiledUndos(undoFolder) {
      const folder = folders.get(undoFolder) ?? createKnownFolder(undoFolder)
      folders.set(undoFolder, folder)
      return folder.read()
    }
  }
}

function createKnownFolder(undoFolder: string): KnownFolder {
  /** By the folder of their records. What is filed later was applied later, and stands behind the others. */
  const known = new Map<string, FiledUndo>()
  const changed = new Set<string>()
  let isKnown = false

  async function readAll(): Promise<void> {
    const { filed } = await readUndoFolder(undoFolder)
    for (const { recordsFolder, changeSet } of filed) known.set(recordsFolder, toUndo(changeSet))
    isKnown = true
  }

  async function readAgain(recordsFolder: string): Promise<void> {
    // Before it is read: it may change again meanwhile.
    changed.delete(recordsFolder)
    try {
      const changeSet = await readChangeSet(recordsFolder)
      if (changeSet === null) known.delete(recordsFolder)
      else known.set(recordsFolder, toUndo(changeSet))
    } catch (error) {
      if (!(error instanceof ApplyRecordsDamaged)) {
        changed.add(recordsFolder)
        throw error
      }
      known.delete(recordsFolder)
    }
  }

  return {
    noteChange: (recordsFolder) => void changed.add(recordsFolder),
    read: oneAtATime(async () => {
      if (!isKnown) await readAll()
      for (const recordsFolder of changed) await readAgain(recordsFolder)
      return [...known.values()]
    })
  }
}

const decodeTitle = Schema.decodeUnknownOption(FiledChangeTitle)

function toUndo(changeSet: AppliedChangeSet): FiledUndo {
  const { chatId, toolCallId, appliedAt, title, undoing, end } = changeSet
  return {
    chatId,
    toolCallId,
    appliedAt,
    title: Option.getOrNull(decodeTitle(title)),
    ...(undoing !== undefined && { undoing }),
    ...(end && { end })
  }
}
