/*
 * Describes the commands that can show a folder dialog, without starting them. macOS and Windows
 * have one each, other systems two to be tried in order.
 */
import { systemProgram } from "../system/systemProgram.ts"
import type { X11Window } from "../x11/X11Window.ts"

/** It writes the folder to its output. */
export interface DialogProgram {
  readonly command: string
  readonly args: readonly string[]
  readonly env?: NodeJS.ProcessEnv
}

/** What can ask for a folder on this system, the best first. A title never becomes part of a script. */
export function dialogPrograms(title: string, owner: X11Window | null): readonly DialogProgram[] {
  if (process.platform === "darwin") {
    const script = [
      "on run argv",
      "POSIX path of (choose folder with prompt (item 1 of argv))",
      "end run"
    ]
    // Each line of the script follows an `-e` of its own. The title comes after them, so the
    // script gets it as the first item of `argv`.
    const args = [...script.flatMap((line) => ["-e", line]), title]
    return [{ command: "/usr/bin/osascript", args }]
  }
  if (process.platform === "win32") {
    const command = systemProgram("WindowsPowerShell\\v1.0\\powershell.exe")
    const args = ["-NoProfile", "-STA", "-Command", windowsScript]
    // The script reads the title from the environment as a plain value, so quotes in it do no
    // harm.
    return [{ command, args, env: { ...process.env, FOLDER_DIALOG_TITLE: title } }]
  }
  // The window's id is decimal here, while the portal takes it in hexadecimal.
  const attach = owner ? [`--attach=${owner.id}`] : []
  return [
    { command: "zenity", args: ["--file-selection", "--directory", `--title=${title}`, ...attach] },
    { command: "kdialog", args: ["--title", title, ...attach, "--getexistingdirectory", "."] }
  ]
}

/**
 * Leaves with 1 when no folder is picked. The output is set to UTF-8 so that names with other than
 * English letters arrive whole.
 */
const windowsScript = `
  Add-Type -AssemblyName System.Windows.Forms
  [Console]::OutputEncoding = [System.Text.Encoding]::UTF8
  $dialog = New-Object System.Windows.Forms.FolderBrowserDialog
  $dialog.Description = $env:FOLDER_DIALOG_TITLE
  if ($dialog.ShowDialog() -ne "OK") { exit 1 }
  [Console]::WriteLine($dialog.SelectedPath)
`
