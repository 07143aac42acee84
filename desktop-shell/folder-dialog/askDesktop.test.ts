/*
 * Tries the folder dialog against a portal on a bus of its own, and against small shell scripts in
 * place of the dialog programs.
 */
import { spawnSync } from "node:child_process"
import { chmodSync, mkdtempSync, rmSync, writeFileSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { afterEach, beforeEach, describe, expect, it, vi } from "vitest"
import { askDesktop } from "./askDesktop.ts"

const hasBus = spawnSync("dbus-run-session", ["--version"]).status === 0

it.skipIf(!hasBus)("asks the desktop's portal", () => {
  const script = join(import.meta.dirname, "fixtures/filePortal.ts")
  const { stdout } = spawnSync("dbus-run-session", ["--", process.execPath, script], {
    encoding: "utf8"
  })
  const isOn = `{"signature":"b","value":true}`
  const call = `OpenFile ["","Add a folder",{"directory":${isOn},"modal":${isOn}}]`
  // The script's output shows two questions: one answered with a folder, whose space is decoded,
  // and one with null.
  expect(stdout.trim().split("\n")).toEqual([call, "/home/nora/My plans", call, "null"])
})

describe.skipIf(process.platform !== "linux")("without a portal", () => {
  let folder: string
  beforeEach(() => {
    folder = mkdtempSync(join(tmpdir(), "folder-dialog-"))
    // Only programs that a test installs can be found, whatever the machine has.
    vi.stubEnv("PATH", folder)
    // No bus answers at this address, so the portal is passed over.
    vi.stubEnv("DBUS_SESSION_BUS_ADDRESS", "unix:path=/missing")
  })
  afterEach(() => {
    vi.unstubAllEnvs()
    rmSync(folder, { recursive: true })
  })

  const install = (program: string, script: string) => {
    writeFileSync(join(folder, program), `#!/bin/sh\n${script}\n`)
    chmodSync(join(folder, program), 0o700)
  }

  it("asks with the program that the desktop has", async () => {
    expect(await askDesktop("Add", null)).toBe(false)
    // The arguments begin with `--title`, so `$2` is the title.
    install("kdialog", `echo "/home/$2"`)
    // The title comes back unchanged, which shows that no shell has read it as code.
    expect(await askDesktop('$(id) "a"', null)).toBe(`/home/$(id) "a"`)
    // Zenity is asked first. Its 127 counts as a missing program and kdialog gets its turn, while
    // the 1 below is a user who picks nothing.
    install("zenity", "exit 127")
    expect(await askDesktop("Add", null)).toBe("/home/Add")
    install("zenity", "exit 1")
    expect(await askDesktop("Add", null)).toBe(null)
  })
})
