import { Data, Option, Schema } from "effect"
import { readFile, rename, rm } from "node:fs/promises"
import { join } from "node:path"
import { APPLY_RECORD_NAMES, AppliedChangeSet } from "#shared/desktop/files-layer/ApplyRecords.ts"
import { syncNames, writeWholeFile } from "../../base/storage/index.ts"
import { isMissing } from "../disk-access/index.ts"
import { tellOfChangeSet } from "./followChangeSets.ts"

/** The change set was filed, and can't be read. What it did stays as people have approved it. */
export class ApplyRecordsDamaged extends Data.TaggedError("ApplyRecordsDamaged")<{
  readonly recordsFolder: string
}> {}

const decode = Schema.decodeUnknownOption(Schema.fromJsonString(AppliedChangeSet))

/** Null when none was filed. */
export async function readChangeSet(recordsFolder: string): Promise<AppliedChangeSet | null> {
  let text: string
  try {
    text = await readFile(toPath(recordsFolder), "utf8")
  } catch (error) {
    if (isMissing(error)) return null
    throw error
  }
  const changeSet = decode(text)
  if (Option.isNone(changeSet)) throw new ApplyRecordsDamaged({ recordsFolder })
  return changeSet.value
}

export async function writeChangeSet(
  recordsFolder: string,
  changeSet: AppliedChangeSet
): Promise<void> {
  await writeWholeFile(toPath(recordsFolder), JSON.stringify(changeSet))
  tellOfChangeSet(recordsFolder)
}

/**
 * Files a change set that has landed. When that fails, as on a full disk, its work is marked by a rename,
 * which needs no room: the next start would take it for the rest of an apply that was cut off. False then.
 */
export async function fileChangeSet(
  recordsFolder: string,
  changeSet: AppliedChangeSet
): Promise<boolean> {
  try {
    await writeChangeSet(recordsFolder, changeSet)
    return true
  } catch {
    await renameMount(recordsFolder, APPLY_RECORD_NAMES.mount, APPLY_RECORD_NAMES.landedMount)
    return false
  }
}

/** From here on the records are those of an apply to be taken back, whatever happens. */
export async function unfileChangeSet(recordsFolder: string): Promise<void> {
  try {
    await renameMount(recordsFolder, APPLY_RECORD_NAMES.landedMount, APPLY_RECORD_NAMES.mount)
  } catch (error) {
    if (!isMissing(error)) throw error
  }
  await rm(toPath(recordsFolder), { force: true })
  tellOfChangeSet(recordsFolder)
}

/** Its work stays, though nobody knows any more for whom it was done. */
export async function isLandedWithoutChangeSet(recordsFolder: string): Promise<boolean> {
  const path = join(recordsFolder, APPLY_RECORD_NAMES.landedMount)
  return readFile(path).then(
    () => true,
    (error: unknown) => {
      if (isMissing(error)) return false
      throw error
    }
  )
}

const updates = new Map<string, Promise<unknown>>()

/** A title may arrive while an undo says how far it is: one waits for the other. Null when none is filed. */
export async function updateChangeSet(
  recordsFolder: string,
  change: (changeSet: AppliedChangeSet) => AppliedChangeSet
): Promise<AppliedChangeSet | null> {
  const update = (updates.get(recordsFolder) ?? Promise.resolve())
    .catch(() => {})
    .then(async () => {
      const changeSet = await readChangeSet(recordsFolder)
      if (changeSet === null) return null
      const changed = change(changeSet)
      await writeChangeSet(recordsFolder, changed)
      return changed
    })
  updates.set(recordsFolder, update)
  try {
    return await update
  } finally {
    if (updates.get(recordsFolder) === update) updates.delete(recordsFolder)
  }
}

async function renameMount(recordsFolder: string, from: string, to: string): Promise<void> {
  await rename(join(recordsFolder, from), join(recordsFolder, to))
  await syncNames(recordsFolder)
}

function toPath(recordsFolder: string): string {
  return join(recordsFolder, APPLY_RECORD_NAMES.changeSet)
}
