import { safeDisk } from "../disk-access/index.ts"
import { rulesOf } from "../mount-paths/index.ts"

/** More than anybody has of one file after as many crashes. */
const MAX_KEPT = 100

/** Gives an entry a name by which its owner finds it, beside the one that it had. */
export async function putBeside(diskPath: string): Promise<void> {
  const rules = rulesOf(diskPath)
  const { dir, name, ext } = rules.parse(diskPath)
  for (let count = 1; count <= MAX_KEPT; count++) {
    const mark = count === 1 ? "kept after a crash" : `kept after a crash ${count}`
    const beside = rules.join(dir, `${name} (${mark})${ext}`)
    if ((await safeDisk.lstat(beside)) !== null) continue
    await safeDisk.moveToFree(diskPath, beside)
    return
  }
  throw new Error("There is no free name to keep a file under")
}
