import { existsSync } from "node:fs"
import { rm } from "node:fs/promises"
import type { MountedRoot } from "#shared/desktop/files-layer/MountedRoot.ts"
import { readChangeSet, unfileChangeSet } from "../apply-records/index.ts"
import { inTurn } from "./inTurn.ts"
import { reverseApply } from "./reverseApply.ts"

/** Of records of the journal. */
export interface RollBackCounts {
  readonly rolledBack: number
  /** Somebody has changed the entry since. */
  readonly kept: number
  readonly failed: number
}

const NOTHING: RollBackCounts = { rolledBack: 0, kept: 0, failed: 0 }

/** Takes an apply back that failed, was cut off or is not wanted any more. */
export function rollBackApply(apply: {
  readonly recordsFolder: string
  readonly mountedRoot: MountedRoot
  /** What has changed later is not the apply's work. In milliseconds. */
  readonly cutAt: number
  /** When it was last known to be at work. Without it, that was until the cut. */
  readonly aliveAt?: number
  readonly bootedAt?: number
}): Promise<RollBackCounts> {
  return inTurn(() => rollBack(apply))
}

async function rollBack({
  recordsFolder,
  ...apply
}: Parameters<typeof rollBackApply>[0]): Promise<RollBackCounts> {
  // An apply that came to nothing has none.
  if (!existsSync(recordsFolder)) return NOTHING
  const changeSet = await readChangeSet(recordsFolder)
  if (changeSet?.end !== undefined || changeSet?.undoing === true) return NOTHING
  await unfileChangeSet(recordsFolder)
  const { reversed, kept, failed } = await reverseApply({ recordsFolder, ...apply, isUndo: false })
  if (kept.length + failed.length === 0) await rm(recordsFolder, { force: true, recursive: true })
  return { rolledBack: reversed, kept: kept.length, failed: failed.length }
}
