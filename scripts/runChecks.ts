import { spawn } from "node:child_process"
import { resolve } from "node:path"
import { bringBrowser } from "./bringBrowser.ts"
import { bringDesktop } from "./bringDesktop.ts"
import { buildApp } from "./buildApp.ts"

/** Types, lint (with the borders) and format side by side, then the tests; ends the process with the result. */
export async function runChecks({ tests }: { tests: "all" | "changed" }): Promise<void> {
  await bringBrowser()
  bringDesktop()
  await buildApp()
  const results = await Promise.all([
    run("types", ["node_modules/typescript/bin/tsc", "-b"]),
    run("lint", ["node_modules/oxlint/bin/oxlint", "--type-aware", "--deny-warnings"]),
    run("format", ["node_modules/oxfmt/bin/oxfmt", "--check"])
  ])
  const vitest = [
    "node_modules/vitest/vitest.mjs",
    "run",
    "--root=.",
    "--reporter=default",
    "--reporter=./scripts/FailedTests.ts",
    // Many tests run real browsers: a slow moment of the machine must not stop a landing.
    ...(process.env["CI"] ? ["--retry=1"] : []),
    ...(tests === "changed" ? ["--changed"] : [])
  ]
  const tested = await run("tests", vitest, true)
  process.exit(results.every(Boolean) && tested ? 0 : 1)
}

/** Hundreds of tests start programs from their sources: each source is compiled once for all of them. */
const env = { ...process.env, NODE_COMPILE_CACHE: resolve("node_modules/.cache/compiled") }

/** What a step prints is held back until it ends, so that steps side by side do not mix. */
function run(name: string, args: string[], isLive = false): Promise<boolean> {
  const start = performance.now()
  const child = spawn(process.execPath, args, {
    env,
    stdio: ["ignore", isLive ? "inherit" : "pipe", isLive ? "inherit" : "pipe"]
  })
  const printed: Buffer[] = []
  child.stdout?.on("data", (chunk: Buffer) => printed.push(chunk))
  child.stderr?.on("data", (chunk: Buffer) => printed.push(chunk))
  return new Promise((resolve) => {
    child.on("exit", (code) => {
      const seconds = ((performance.now() - start) / 1000).toFixed(1)
      console.log(`${code === 0 ? "ok    " : "FAILED"} ${name} (${seconds} s)`)
      if (code !== 0) process.stdout.write(Buffer.concat(printed))
      resolve(code === 0)
    })
  })
}
