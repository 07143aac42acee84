import { execFile } from "node:child_process"
import { promisify } from "node:util"

/** What the user of a Mac wants a double click on a title bar to do; empty where nobody was asked. */
export async function readTitleBarAction(): Promise<string> {
  if (process.platform !== "darwin") return ""
  try {
    const { stdout } = await promisify(execFile)("defaults", [
      "read",
      "-g",
      "AppleActionOnDoubleClick"
    ])
    return stdout.trim()
  } catch {
    // Nothing was chosen.
    return ""
  }
}
