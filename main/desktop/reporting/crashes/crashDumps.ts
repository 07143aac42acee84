import { readdir, readFile, rm } from "node:fs/promises"
import { basename, join } from "node:path"
import { minidumpMainModule } from "./minidumpMainModule.ts"

/** Where browsers of all systems put their dumps within the folder for them. */
const dumpFolders = ["new", "completed", "pending", "reports"]

export async function listDumps(crashDumps: string): Promise<readonly string[]> {
  const found = await Promise.all(
    dumpFolders.map(async (name) => {
      const names = await readdir(join(crashDumps, name)).catch(() => [])
      return names
        .filter((file) => file.endsWith(".dmp"))
        .map((file) => join(crashDumps, name, file))
    })
  )
  return found.flat()
}

/**
 * The program of the latest crash. The dumps go: they hold what somebody was writing, and nobody else reads
 * them.
 */
export async function takeCrashedModule(crashDumps: string): Promise<string | undefined> {
  let module: string | undefined
  for (const path of await listDumps(crashDumps)) {
    const name = minidumpMainModule(await readFile(path).catch(() => new Uint8Array()))
    if (name) module = basename(name.replaceAll("\\", "/"))
    await rm(path, { force: true }).catch(() => {})
  }
  return module
}
