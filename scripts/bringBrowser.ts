import { findBrowser } from "../desktop-shell/browser/findBrowser.ts"
import { installOnDebian } from "./installOnDebian.ts"

/** Debian serves Chromium to root; everybody else is told what to install. */
export async function bringBrowser(): Promise<void> {
  if (findBrowser()) return
  installOnDebian(["chromium", "chromium-sandbox"], "Chromium, which draws Oska's windows")
  if (findBrowser()) return
  console.error("Oska needs Chromium, Chrome or Edge. Install one of them and start again.")
  process.exit(1)
}
