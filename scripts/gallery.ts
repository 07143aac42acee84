/*
 * Serves the gallery and prints its address, then opens it in a browser unless --headless is
 * given, there is no display or no browser is found.
 */
import { spawn } from "node:child_process"
import { findBrowser } from "../desktop-shell/browser/findBrowser.ts"
import { serveGallery } from "./serveGallery.ts"

const { address } = await serveGallery()
console.log(`The gallery is at ${address}`)
const browser = process.argv.includes("--headless") || !hasDisplay() ? null : findBrowser()
if (browser) {
  const asRoot = process.getuid?.() === 0 ? ["--no-sandbox"] : []
  // Detached and unreferenced, the browser does not keep this process waiting for it.
  spawn(browser, [...asRoot, address], { detached: true, stdio: "ignore" }).unref()
}

function hasDisplay(): boolean {
  if (process.platform !== "linux") return true
  return Boolean(process.env["DISPLAY"] || process.env["WAYLAND_DISPLAY"])
}
