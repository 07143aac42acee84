import { readFile, stat } from "node:fs/promises"
import { ToolFailed } from "../Tool.ts"

/** More is no text that anybody writes by hand. */
const largestFileBytes = 10 * 1024 * 1024

/** Bytes that are no text would not come back the same. */
export async function readText(path: string): Promise<string> {
  const file = await stat(path).catch(() => undefined)
  // Other things than files may never end.
  if (!file?.isFile()) throw new ToolFailed(`There is no file ${path}.`)
  if (file.size > largestFileBytes) throw new ToolFailed(`${path} is too large to read.`)
  const bytes = await readFile(path)
  try {
    return new TextDecoder("utf-8", { fatal: true, ignoreBOM: true }).decode(bytes)
  } catch (error) {
    throw new ToolFailed(`${path} is no text file.`, { cause: error })
  }
}
