import { win32 } from "node:path"

/** "C:\Windows\cmd.EXE" is "cmd". Understands the separators of all systems. */
export const shellExecutableName = (shell: string): string =>
  win32
    .basename(shell)
    .toLowerCase()
    .replace(/\.exe$/, "")
