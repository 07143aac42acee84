import { execFile } from "node:child_process"
import { existsSync, mkdirSync, readFileSync, writeFileSync } from "node:fs"
import { join } from "node:path"
import { promisify } from "node:util"
import { xdgFolder } from "../life/findPaths.ts"
import { systemProgram } from "./systemProgram.ts"

const run = promisify(execFile)

/** The app that gets the links. */
export interface LinkReceiver {
  /** Part of a file name, so no other app may have it. */
  readonly id: string
  readonly name: string
  /** The link follows as last argument. */
  readonly command: readonly string[]
}

/** Makes the system start the app for links of a scheme. False where it offers no way to. */
export async function claimScheme(scheme: string, receiver: LinkReceiver): Promise<boolean> {
  if (process.platform === "linux") await writeDesktopEntry(scheme, receiver)
  else if (process.platform === "win32") await writeUserClass(scheme, receiver)
  else return false
  return true
}

async function writeDesktopEntry(scheme: string, receiver: LinkReceiver): Promise<void> {
  const folder = join(xdgFolder("XDG_DATA_HOME", ".local/share"), "applications")
  const file = join(folder, `${receiver.id}-${scheme}.desktop`)
  const entry = [
    "[Desktop Entry]",
    "Type=Application",
    `Name=${escapeValue(receiver.name)}`,
    `Exec=${receiver.command.map(formatArgument).join(" ")} %u`,
    // The app has its own place in the menu, or none.
    "NoDisplay=true",
    `MimeType=x-scheme-handler/${scheme};\n`
  ].join("\n")
  if (existsSync(file) && readFileSync(file, "utf8") === entry) return
  mkdirSync(folder, { recursive: true })
  writeFileSync(file, entry)
  // Where this tool is missing, the entries themselves are read.
  await run("update-desktop-database", [folder]).catch(() => {})
}

/** Quotes only where it must: some openers take the quotes for a part of the argument. */
function formatArgument(argument: string): string {
  const quoted = /[\s"'\\><~|&;$*?#()`]/.test(argument)
    ? `"${argument.replace(/["`$\\]/g, String.raw`\$&`)}"`
    : argument
  return escapeValue(quoted).replaceAll("%", "%%")
}

function escapeValue(text: string): string {
  return text.replaceAll("\\", "\\\\").replaceAll("\n", String.raw`\n`)
}

async function writeUserClass(scheme: string, { name, command }: LinkReceiver): Promise<void> {
  const reg = systemProgram("reg.exe")
  const key = `HKCU\\Software\\Classes\\${scheme}`
  const open = [...command, "%1"].map((argument) => `"${argument}"`).join(" ")
  await run(reg, ["add", key, "/ve", "/d", `URL:${name}`, "/f"])
  await run(reg, ["add", key, "/v", "URL Protocol", "/d", "", "/f"])
  await run(reg, ["add", `${key}\\shell\\open\\command`, "/ve", "/d", open, "/f"])
}
