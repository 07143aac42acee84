import { mkdtempSync, rmSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { afterEach, beforeEach, describe, expect, it, vi } from "vitest"
import { installOpener } from "./fixtures/installOpener.ts"
import { openExternal } from "./openExternal.ts"
import { userFiles } from "./userFiles.ts"

let folder: string

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "open-external-"))
  vi.stubEnv("PATH", folder)
  // No socket is there, so no file manager can be asked over the bus.
  vi.stubEnv("DBUS_SESSION_BUS_ADDRESS", `unix:path=${folder}/no-bus`)
})
afterEach(() => {
  vi.unstubAllEnvs()
  rmSync(folder, { recursive: true })
})

describe.skipIf(process.platform !== "linux")("the user's own programs", () => {
  it("get links, and nothing that could be a file", async () => {
    // A shell would run the part in brackets and split the rest at & and ;, so the link arrives
    // whole only without one.
    const link = "https://example.com/?a=$(touch%20x)&b=c;d"
    const opened = installOpener(folder, 0)
    await openExternal(link)
    expect(opened()).toBe(`${link}|`)
    for (const url of ["/bin/ls", "file:///bin/ls", String.raw`C:\Windows\notepad.exe`, "-h"]) {
      await expect(openExternal(url)).rejects.toThrow()
    }
    // Still the first link: the refused addresses threw before a program was started.
    expect(opened()).toBe(`${link}|`)
  })

  it("get files, and nothing that could be an option", async () => {
    const opened = installOpener(folder, 0)
    await userFiles.open("/a b/$(c).txt")
    expect(opened()).toBe("/a b/$(c).txt|")
    // Without a file manager that listens, the folder opens.
    await userFiles.reveal("/a b/$(c).txt")
    expect(opened()).toBe("/a b|")
    for (const path of ["--help", "a.txt", "https://example.com/"]) {
      await expect(userFiles.open(path)).rejects.toThrow()
    }
    expect(opened()).toBe("/a b|")
  })

  it("say when nothing could open it", async () => {
    // The folder is empty here, so starting the program itself fails. With the opener installed
    // below, it starts but ends with code 3.
    await expect(openExternal("https://example.com/")).rejects.toThrow("ENOENT")
    installOpener(folder, 3)
    await expect(openExternal("https://example.com/")).rejects.toThrow("code 3")
    await expect(userFiles.open("/a.txt")).rejects.toThrow("code 3")
  })
})
