import { diskError } from "../disk-access/index.ts"

/** Somebody has changed the entry since the last look at it. */
export function swapped(diskPath: string): Error {
  return diskError("ESTALE", "another entry stands there since it was checked", diskPath)
}
