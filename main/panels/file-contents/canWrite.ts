/*
 * Asks the system for write access; a missing path also gives false.
 */
import { constants } from "node:fs"
import { access } from "node:fs/promises"

export const canWrite = (path: string | Buffer): Promise<boolean> =>
  access(path, constants.W_OK).then(
    () => true,
    () => false
  )
