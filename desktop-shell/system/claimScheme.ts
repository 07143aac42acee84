import { execFile } from "node:child_process"
import { promisify } from "node:util"
import { systemProgram } from "./systemProgram.ts"

const run = promisify(execFile)

/** The app that gets the links. */
export interface LinkReceiver {
  readonly name: string
  /** The link follows as last argument. */
  readonly command: readonly string[]
}

/**
 * Makes the system start the app for links of a scheme. False where it offers no way to, and on Linux,
 * where the app's desktop entry says it.
 */
export async function claimScheme(
  scheme: string,
  { name, command }: LinkReceiver
): Promise<boolean> {
  if (process.platform !== "win32") return false
  const reg = systemProgram("reg.exe")
  const key = `HKCU\\Software\\Classes\\${scheme}`
  const open = [...command, "%1"].map((argument) => `"${argument}"`).join(" ")
  await run(reg, ["add", key, "/ve", "/d", `URL:${name}`, "/f"])
  await run(reg, ["add", key, "/v", "URL Protocol", "/d", "", "/f"])
  await run(reg, ["add", `${key}\\shell\\open\\command`, "/ve", "/d", open, "/f"])
  return true
}
