import { stat } from "node:fs/promises"
import { extname } from "node:path"

/** Names of what the system runs instead of showing it. */
const programs: Partial<Record<NodeJS.Platform, RegExp>> = {
  darwin: /\.(?:app|command|terminal|tool|workflow)$/i,
  linux: /\.(?:appimage|desktop|run)$/i,
  win32:
    /\.(?:bat|chm|cmd|com|cpl|exe|hta|jar|jse?|lnk|ms[ci]|pif|ps1|reg|scr|url|vb[es]|ws[fh])[ .]*$/i
}

/** Whether opening a file could run it: a click on a link must not do that. */
export async function isProgram(path: string): Promise<boolean> {
  if (programs[process.platform]?.test(path)) return true
  if (process.platform !== "darwin" || extname(path) !== "") return false
  const stats = await stat(path)
  return stats.isFile() && (stats.mode & 0o111) !== 0
}
