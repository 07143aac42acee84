import { cpSync, existsSync, mkdirSync, readdirSync, rmSync } from "node:fs"
import { join } from "node:path"

/** A development instance that shows its pages from a port of its own, and has its own user data. */
export interface DevInstanceProfile {
  readonly port: number
  /** Of the instance that everybody has. */
  readonly sourceDir: string
  readonly instanceDir: string
}

const DEFAULT_PAGE_PORT = 5199

/** In which each instance proves that it is the only one. */
const LOCK = "instance"
/**
 * Not taken over: logs and the browser's own folders, databases that the other instance may be writing,
 * and what is good for one instance only.
 */
const skippedEntries = new Set([LOCK, "session", "logs", "crashes", "compile-cache", "databases"])

export interface DevInstanceOptions {
  readonly isDevelopment: boolean
  readonly env: NodeJS.ProcessEnv
  /** The user data of the instance that everybody has. */
  readonly sourceDir: string
}

/** Null for the instance that everybody has. */
export function resolveDevInstanceProfile({
  isDevelopment,
  env,
  sourceDir
}: DevInstanceOptions): DevInstanceProfile | null {
  const text = env["OSKA_DEV_PAGE_PORT"]?.trim()
  if (!isDevelopment || !text) return null
  const port = Number(text)
  if (!Number.isInteger(port) || port < 1 || port > 65_535 || port === DEFAULT_PAGE_PORT)
    return null
  return { port, sourceDir, instanceDir: `${sourceDir}-port-${port}` }
}

/**
 * Begins anew with what the other instance knows. Only for the instance that has the lock: a second one
 * would take the first one's data away.
 */
export function materializeDevInstanceProfile({
  sourceDir,
  instanceDir
}: DevInstanceProfile): void {
  mkdirSync(instanceDir, { recursive: true, mode: 0o700 })
  for (const entry of readdirSync(instanceDir, { withFileTypes: true })) {
    if (entry.name === LOCK) continue
    const path = join(instanceDir, entry.name)
    rmSync(path, { recursive: true, force: true })
    // Folders that the shell has made by now have to be there.
    if (entry.isDirectory()) mkdirSync(path, { mode: 0o700 })
  }
  if (!existsSync(sourceDir)) return
  for (const name of readdirSync(sourceDir)) {
    if (skippedEntries.has(name)) continue
    cpSync(join(sourceDir, name), join(instanceDir, name), { recursive: true })
  }
}
