import { stat } from "node:fs/promises"
import { isAbsolute } from "node:path"
import { refusal } from "../errors/refusals.ts"

/** A project of anything else would be there, and no session could begin in it. */
export async function requireFolder(path: string): Promise<void> {
  const found = isAbsolute(path) && (await stat(path).catch(() => null))
  if (!found || !found.isDirectory()) {
    throw refusal("BAD_REQUEST", "A project needs a folder that is there")
  }
}
