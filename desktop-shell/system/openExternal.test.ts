import { chmodSync, existsSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { afterEach, beforeEach, expect, it, vi } from "vitest"
import { openExternal } from "./openExternal.ts"

let folder: string

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "open-external-"))
  vi.stubEnv("PATH", folder)
})
afterEach(() => {
  vi.unstubAllEnvs()
  rmSync(folder, { recursive: true })
})

/** Stands in for the system's opener: notes what it got, then ends as told. */
function installOpener(exitCode: number): void {
  const file = join(folder, "xdg-open")
  writeFileSync(file, `#!/bin/sh\nprintf '%s|' "$@" > ${folder}/opened\nexit ${exitCode}\n`)
  chmodSync(file, 0o700)
}

it.skipIf(process.platform !== "linux")(
  "opens links, and nothing that could be a file",
  async () => {
    installOpener(0)
    const link = "https://example.com/?a=$(touch%20x)&b=c;d"
    await openExternal(link)
    expect(readFileSync(join(folder, "opened"), "utf8")).toBe(`${link}|`)

    rmSync(join(folder, "opened"))
    for (const url of ["/bin/ls", "file:///bin/ls", String.raw`C:\Windows\notepad.exe`, "-h"]) {
      await expect(openExternal(url)).rejects.toThrow()
    }
    expect(existsSync(join(folder, "opened"))).toBe(false)
  }
)

it.skipIf(process.platform !== "linux")("tells that nothing could open the link", async () => {
  await expect(openExternal("https://example.com/")).rejects.toThrow("ENOENT")
  installOpener(3)
  await expect(openExternal("https://example.com/")).rejects.toThrow("code 3")
})
