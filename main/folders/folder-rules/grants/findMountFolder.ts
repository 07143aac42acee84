import { stat } from "node:fs/promises"
import { dirname } from "node:path"

export type ReadDevice = (path: string) => Promise<number>

export const readDevice: ReadDevice = async (path) => (await stat(path)).dev

/**
 * The folder by which the drive of a folder is reached. It can stay, empty, when the drive has gone. Null on
 * the drive of the home, which never goes.
 */
export async function findMountFolder(
  folder: string,
  realHome: string,
  deviceOf: ReadDevice
): Promise<string | null> {
  const device = await deviceOf(folder)
  if (device === (await deviceOf(realHome))) return null
  let top = folder
  while (top !== dirname(top) && (await deviceOf(dirname(top))) === device) top = dirname(top)
  return top
}
