import { randomUUID } from "node:crypto"
import { mkdtemp, readFile, rm, writeFile } from "node:fs/promises"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { PrivateFolder } from "../PrivateFolder.ts"

/** How the app and a PowerShell find each other. */
export interface HandshakeFiles {
  /** Empty. The shell removes it, so that only one takes the command. */
  readonly armPath: string
  /** The command. */
  readonly payloadPath: string
  /** The shell's answer. */
  readonly statePath: string
}

export type PowerShellPrefillState =
  | { readonly status: "pending" | "failed" }
  /** The keys that make the shell put the command at its prompt. */
  | { readonly status: "ready"; readonly trigger: string }

/** By their names in PowerShell. The shell takes the first that does nothing else there. */
export const POWERSHELL_PREFILL_KEY_SEQUENCES: ReadonlyMap<string, string> = new Map([
  ["Alt+z", "\u001Bz"],
  ["Alt+q", "\u001Bq"],
  ["Alt+x", "\u001Bx"]
])

const root = new PrivateFolder(() => mkdtemp(join(tmpdir(), "oska-prefill-")))

export const writeHandshakeFiles = (normalizedCommand: string): Promise<HandshakeFiles> =>
  root.use(async (folder) => {
    const path = join(folder, randomUUID())
    const files = {
      armPath: `${path}.arm`,
      payloadPath: `${path}.payload`,
      statePath: `${path}.state`
    }
    await writeFile(files.payloadPath, normalizedCommand, { mode: 0o600 })
    try {
      await writeFile(files.armPath, "", { mode: 0o600 })
    } catch (error) {
      await rm(files.payloadPath, { force: true }).catch(() => {})
      throw error
    }
    return files
  })

export async function removeHandshakeFiles(files: HandshakeFiles): Promise<void> {
  await Promise.allSettled(Object.values(files).map((path) => rm(path, { force: true })))
}

/** A file that is not there yet says as little as one without its end. */
export const readPrefillState = async ({
  statePath
}: HandshakeFiles): Promise<PowerShellPrefillState> =>
  parsePowerShellPrefillState(await readFile(statePath, "utf8").catch(() => ""))

export function parsePowerShellPrefillState(content: string): PowerShellPrefillState {
  if (!content.endsWith("\n")) return { status: "pending" }
  const [, key] = /^ready:(.*)$/.exec(content.trim()) ?? []
  const trigger = key === undefined ? undefined : POWERSHELL_PREFILL_KEY_SEQUENCES.get(key)
  return trigger === undefined ? { status: "failed" } : { status: "ready", trigger }
}
