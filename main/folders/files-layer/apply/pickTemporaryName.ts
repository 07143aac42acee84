import { randomBytes } from "node:crypto"
import { posix } from "node:path"
import { TEMPORARY_NAME_MARK } from "#shared/desktop/files-layer/ApplyRecords.ts"
import type { DiskFolder } from "../../disk-access/index.ts"
import { toFolderPath } from "../../mount-paths/index.ts"

const MAX_TEMPORARY_NAME_ATTEMPTS = 16
/** What common volumes take; in bytes of UTF-8. */
const MAX_NAME_BYTES = 255

/** A free name that tells whose it is and what it stands for, should anybody see it. */
export async function pickTemporaryName({
  folder,
  inFolder,
  name,
  makeToken = makeTemporaryToken
}: {
  readonly folder: Pick<DiskFolder, "lstat" | "nativeFileChanges">
  /** A mount path. */
  readonly inFolder: string
  readonly name: string
  readonly makeToken?: () => string
}): Promise<string> {
  const { name: stem, ext } = posix.parse(name)
  for (let attempt = 0; attempt < MAX_TEMPORARY_NAME_ATTEMPTS; attempt++) {
    const marker = `${TEMPORARY_NAME_MARK} ${makeToken()}`
    const fitting = [`${stem} (${marker})${ext}`, `${marker}${ext}`].find(
      (candidate) => Buffer.byteLength(candidate) <= MAX_NAME_BYTES
    )
    const path = posix.join(inFolder, fitting ?? marker)
    if ((await folder.lstat(toFolderPath(path))) !== null) continue
    await folder.nativeFileChanges?.reserveTemporary(toFolderPath(path))
    return path
  }
  throw new Error("EEXIST: no free temporary name")
}

export function makeTemporaryToken(): string {
  return randomBytes(8).toString("hex")
}
