import { execFile } from "node:child_process"
import { promisify } from "node:util"
import type { KeyStore } from "./KeyStore.ts"

const run = promisify(execFile)
const notFound = 44

/** The login keychain, through the system's own tool. */
export class MacKeychain implements KeyStore {
  #name: string

  constructor(name: string) {
    this.#name = name
  }

  async read(): Promise<string | null> {
    const item = ["-s", this.#name, "-a", this.#name]
    try {
      const { stdout } = await run("/usr/bin/security", ["find-generic-password", ...item, "-w"])
      return stdout.trim()
    } catch (error) {
      if ((error as { readonly code?: unknown }).code === notFound) return null
      throw error
    }
  }

  async write(key: string): Promise<void> {
    // The tool reads its commands from its input here: everybody can see a program's arguments.
    const running = run("/usr/bin/security", ["-i"])
    const name = JSON.stringify(this.#name)
    running.child.stdin?.end(`add-generic-password -U -s ${name} -a ${name} -w ${key}\n`)
    await running
  }
}
