import { execFile } from "node:child_process"
import { readFile, writeFile } from "node:fs/promises"
import { promisify } from "node:util"
import { systemProgram } from "../systemProgram.ts"
import type { KeyStore } from "./KeyStore.ts"

const run = promisify(execFile)

/** Windows keeps no keys by name, but encrypts them so that only the same user can read them. */
export class WindowsKeyFile implements KeyStore {
  #file: string

  constructor(file: string) {
    this.#file = file
  }

  async read(): Promise<string | null> {
    const encrypted = await readFile(this.#file, "utf8").catch((error: NodeJS.ErrnoException) => {
      if (error.code === "ENOENT") return null
      throw error
    })
    return encrypted === null ? null : protectData("Unprotect", encrypted)
  }

  async write(key: string): Promise<void> {
    await writeFile(this.#file, await protectData("Protect", key))
  }
}

/** Base64 in and out. The data goes through the input: everybody can see a program's arguments. */
async function protectData(method: "Protect" | "Unprotect", data: string): Promise<string> {
  const script = [
    "$ErrorActionPreference = 'Stop'",
    "Add-Type -AssemblyName System.Security",
    "$data = [Convert]::FromBase64String([Console]::In.ReadToEnd())",
    `$result = [Security.Cryptography.ProtectedData]::${method}($data, $null, 'CurrentUser')`,
    "[Convert]::ToBase64String($result)"
  ].join("; ")
  const running = run(
    systemProgram("WindowsPowerShell\\v1.0\\powershell.exe"),
    ["-NoProfile", "-NonInteractive", "-Command", script],
    { windowsHide: true }
  )
  running.child.stdin?.end(data)
  return (await running).stdout.trim()
}
