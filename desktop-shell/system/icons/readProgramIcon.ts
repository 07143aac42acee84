import { execFile } from "node:child_process"
import { readFile } from "node:fs/promises"
import { join } from "node:path"
import { promisify } from "node:util"
import { systemProgram } from "../systemProgram.ts"
import { readIcns } from "./readIcns.ts"

const run = promisify(execFile)

/** The icon of an installed program, as an address that holds the picture. Null for one without. */
export async function readProgramIcon(path: string, sizePx: number): Promise<string | null> {
  if (process.platform === "darwin") return toAddress(await readBundleIcon(path, sizePx))
  return process.platform === "win32" ? toAddress(await askPowerShell(path)) : null
}

const toAddress = (picture: Buffer | null): string | null =>
  picture && `data:image/png;base64,${picture.toString("base64")}`

async function readBundleIcon(path: string, sizePx: number): Promise<Buffer | null> {
  const contents = join(path, "Contents")
  const args = ["read", join(contents, "Info"), "CFBundleIconFile"]
  const { stdout } = await run("/usr/bin/defaults", args)
  const name = stdout.trim().replace(/\.icns$/, "")
  return readIcns(await readFile(join(contents, "Resources", `${name}.icns`)), sizePx)
}

/** Its "normal" size, as lists of files have it. */
async function askPowerShell(path: string): Promise<Buffer> {
  const program = systemProgram(join("WindowsPowerShell", "v1.0", "powershell.exe"))
  const { stdout } = await run(program, ["-NoProfile", "-Command", windowsScript], {
    windowsHide: true,
    // As a part of the script it could be taken for code.
    env: { ...process.env, PROGRAM_PATH: path }
  })
  return Buffer.from(stdout.trim(), "base64")
}

const windowsScript = `
  $ErrorActionPreference = "Stop"
  Add-Type -AssemblyName System.Drawing
  $icon = [System.Drawing.Icon]::ExtractAssociatedIcon($env:PROGRAM_PATH)
  $picture = New-Object System.IO.MemoryStream
  $icon.ToBitmap().Save($picture, [System.Drawing.Imaging.ImageFormat]::Png)
  [Convert]::ToBase64String($picture.ToArray())
`
