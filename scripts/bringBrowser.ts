import { spawnSync } from "node:child_process"
import { existsSync } from "node:fs"
import { findBrowser } from "../desktop-shell/browser/findBrowser.ts"

/** Debian serves Chromium to root; everybody else is told what to install. */
export async function bringBrowser(): Promise<void> {
  if (findBrowser()) return
  if (process.getuid?.() === 0 && existsSync("/etc/debian_version")) {
    console.log("Installing Chromium, which draws Oska's windows …")
    run("apt-get", ["update", "-qq"])
    run("apt-get", ["install", "-y", "-qq", "chromium"])
    if (findBrowser()) return
  }
  console.error("Oska needs Chromium, Chrome or Edge. Install one of them and start again.")
  process.exit(1)
}

function run(command: string, args: string[]): void {
  spawnSync(command, args, {
    stdio: ["ignore", "ignore", "inherit"],
    env: { ...process.env, DEBIAN_FRONTEND: "noninteractive" }
  })
}
