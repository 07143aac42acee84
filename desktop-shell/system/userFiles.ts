import { dirname, isAbsolute, join } from "node:path"
import { pathToFileURL } from "node:url"
import type { Files } from "../interface/System.ts"
import { Bus } from "./bus/Bus.ts"
import { readProgramIcon } from "./icons/readProgramIcon.ts"
import { startOpener, type Command } from "./startOpener.ts"
import { systemProgram } from "./systemProgram.ts"

const fileManager = {
  destination: "org.freedesktop.FileManager1",
  path: "/org/freedesktop/FileManager1",
  interface: "org.freedesktop.FileManager1"
}

/** Files and folders in the user's own programs. */
export const userFiles: Files = {
  async open(path) {
    checkPath(path)
    await startOpener(openCommand(path))
  },

  async reveal(path) {
    checkPath(path)
    if (process.platform === "darwin") await startOpener(["/usr/bin/open", "-R", path])
    else if (process.platform === "win32") await selectInExplorer(path)
    else await selectInFileManager(path)
  },

  async trash(path) {
    checkPath(path)
    // Few ever need it, and it brings much along.
    const { default: trash } = await import("trash")
    // The name is a name, whatever it looks like.
    await trash(path, { glob: false })
  },

  readProgramIcon
}

/** What begins otherwise could be an option, or an address. */
function checkPath(path: string): void {
  if (!isAbsolute(path)) throw new Error("Only whole paths open outside")
}

function openCommand(path: string): Command {
  if (process.platform === "darwin") return ["/usr/bin/open", path]
  if (process.platform !== "win32") return ["xdg-open", path]
  return [systemProgram("rundll32.exe"), "url.dll,FileProtocolHandler", path]
}

/** It ends with 1 whatever it did. */
const selectInExplorer = (path: string): Promise<void> =>
  startOpener([join(dirname(systemProgram("")), "explorer.exe"), `/select,${path}`]).catch(() => {})

async function selectInFileManager(path: string): Promise<void> {
  try {
    const bus = await Bus.connect("session")
    try {
      await bus.call(fileManager, "ShowItems", "ass", [[pathToFileURL(path).href], ""])
    } finally {
      bus.disconnect()
    }
  } catch {
    // No file manager listens there. Its folder opens everywhere.
    await startOpener(openCommand(dirname(path)))
  }
}
