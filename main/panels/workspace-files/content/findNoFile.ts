/*
 * Names what stands at a path by looking at the entry itself first and, if that is a link, at its
 * target.
 */
import { lstat, stat } from "node:fs/promises"
import type { FileContent } from "#shared/desktop/modules/index.ts"
import { findItemItself } from "../paths/findItem.ts"

type NoFile = Extract<FileContent, { readonly _tag: "NoFile" }>

/** What stands in a workspace where a file was looked for. Null when nothing does. */
export async function findNoFile(folder: string, path: string): Promise<NoFile["what"] | null> {
  const itself = await findItemItself(folder, path).catch(() => null)
  // Uses lstat because stat fails on a link without a target, which would then pass for nothing at
  // all.
  const named = itself && (await lstat(itself.path).catch(() => null))
  if (!named) return null
  // Only a link needs the second look.
  const reached = named.isSymbolicLink() ? await stat(itself.path).catch(() => null) : named
  if (!reached) return "dead_link"
  if (reached.isDirectory()) return "folder"
  if (reached.isFIFO()) return "pipe"
  return reached.isSocket() ? "socket" : "device"
}
