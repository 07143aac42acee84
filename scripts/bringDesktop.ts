import { spawnSync } from "node:child_process"
import { existsSync } from "node:fs"
import { delimiter, join } from "node:path"
import { installOnDebian } from "./installOnDebian.ts"

/** The programs that tests make a desktop of, each with its package on Debian. */
const desktopPrograms = {
  Xvfb: "xvfb",
  openbox: "openbox",
  "dbus-run-session": "dbus",
  "gnome-keyring-daemon": "gnome-keyring",
  "xfce4-panel": "xfce4-panel",
  dunst: "dunst",
  mousepad: "mousepad",
  xterm: "xterm",
  pulseaudio: "pulseaudio",
  parec: "pulseaudio-utils",
  "espeak-ng": "espeak-ng",
  opusdec: "opus-tools"
}

/** Without a desktop its tests are skipped, and whoever runs them is told. */
export function bringDesktop(): void {
  const missing = Object.entries(desktopPrograms).filter(([program]) => !isInPath(program))
  const packages = missing.map(([, name]) => name)
  if (!hasKoreanLetters()) packages.push("fonts-noto-cjk")
  if (packages.length === 0) return
  if (installOnDebian(packages, "a desktop that nobody sees, for the tests")) return
  if (missing.length === 0) return
  const programs = missing.map(([program]) => program).join(", ")
  console.log(`Tests on a real desktop are skipped: this machine has no ${programs}.`)
}

/** Without them pictures of the app in Korean show boxes. */
function hasKoreanLetters(): boolean {
  const { status, stdout } = spawnSync("fc-list", [":lang=ko"])
  return status !== 0 || stdout.length > 0
}

function isInPath(program: string): boolean {
  const folders = (process.env["PATH"] ?? "").split(delimiter)
  return folders.some((folder) => existsSync(join(folder, program)))
}
