import { globSync, readFileSync } from "node:fs"

/** Under a closed lid, the built-in microphone hears nothing. */
export function isLidClosed(): boolean {
  try {
    const [lid] = globSync("/proc/acpi/button/lid/*/state")
    return lid !== undefined && readFileSync(lid, "utf8").includes("closed")
  } catch {
    return false
  }
}
