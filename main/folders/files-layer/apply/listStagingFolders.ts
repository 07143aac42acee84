import type { ChangeSet } from "#shared/desktop/files-layer/ChangeSet.ts"
import type { DiskFolder } from "../../disk-access/index.ts"
import { createPathMap } from "./createPathMap.ts"
import { makeTemporaryToken } from "./pickTemporaryName.ts"
import { planSteps } from "./planSteps.ts"

/** The folders in which the apply will make names of its own for a moment. */
export function listStagingFolders({
  changeSet,
  folder
}: {
  readonly changeSet: ChangeSet
  readonly folder: DiskFolder
}): readonly string[] {
  const { steps } = planSteps({
    changeSet,
    folder,
    readPendingBytes: () => new Uint8Array(),
    makeToken: makeTemporaryToken,
    staged: new Map(),
    paths: createPathMap(),
    signal: new AbortController().signal
  })
  return [...new Set(steps.flatMap(({ stagedIn }) => stagedIn ?? []))]
}
