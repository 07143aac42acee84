import { spawnSync } from "node:child_process"
import { existsSync } from "node:fs"

/** Debian serves its packages to root, who reads `purpose` meanwhile. Everybody else gets false. */
export function installOnDebian(packages: readonly string[], purpose: string): boolean {
  if (process.getuid?.() !== 0 || !existsSync("/etc/debian_version")) return false
  console.log(`Installing ${purpose} …`)
  run("apt-get", ["update", "-qq"])
  return run("apt-get", ["install", "-y", "-qq", "--no-install-recommends", ...packages])
}

function run(command: string, args: string[]): boolean {
  const { status } = spawnSync(command, args, {
    stdio: ["ignore", "ignore", "inherit"],
    env: { ...process.env, DEBIAN_FRONTEND: "noninteractive" }
  })
  return status === 0
}
