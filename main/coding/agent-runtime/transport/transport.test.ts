import { spawn, spawnSync } from "node:child_process"
import { once } from "node:events"
import { chmod, mkdtemp, readFile, rm, writeFile } from "node:fs/promises"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { fileURLToPath } from "node:url"
import { expect, it, vi } from "vitest"
import { aRuntime, isRunning } from "../fixtures/aRuntime.ts"
import type { FixtureRuntime } from "../fixtures/runtime.ts"
import type { JsonRpcMessage } from "./AppServerTransport.ts"
import { ErrorStreamTail } from "./ErrorStreamTail.ts"
import { killAppServerTreesSync, registerAppServer } from "./liveAppServers.ts"
import { ProcessAppServerTransport } from "./ProcessAppServerTransport.ts"
import { ProcessTree } from "./ProcessTree.ts"
import { readRuntimeCommand } from "./readRuntimeCommand.ts"

/** A runtime with a child of its own, and the ids of both. */
async function startFamily(behave: (runtime: FixtureRuntime) => void, closeTimeoutMs = 2000) {
  const transport = new ProcessAppServerTransport({ ...aRuntime(behave), closeTimeoutMs })
  const { promise, resolve } = Promise.withResolvers<JsonRpcMessage>()
  transport.listen({ onMessage: resolve, onEnd: () => {} })
  const pids = (await promise).params as readonly number[]
  const countRunning = () => pids.filter(isRunning).length
  return { transport, countRunning }
}

const aFamily = ({ tell }: FixtureRuntime): void => {
  const { spawn } = process.getBuiltinModule("node:child_process")
  const child = spawn("sleep", ["60"])
  tell("started", [process.pid, child.pid])
}
const aDeafFamily = ({ tell }: FixtureRuntime): void => {
  const { spawn } = process.getBuiltinModule("node:child_process")
  process.on("SIGTERM", () => {})
  setInterval(() => {}, 1000)
  const child = spawn("sh", ["-c", "trap '' TERM; while :; do sleep 1; done"])
  // The shell has to know what it should not hear.
  setTimeout(() => tell("started", [process.pid, child.pid]), 300)
}

it("ends a runtime with all that it has started, by force if need be", async () => {
  const family = await startFamily(aFamily)
  expect(family.countRunning()).toBe(2)
  await Promise.all([family.transport.close(), family.transport.close()])
  expect(family.countRunning()).toBe(0)
  expect(() => family.transport.send({ jsonrpc: "2.0" })).toThrow()

  const deaf = await startFamily(aDeafFamily, 300)
  await deaf.transport.close()
  await vi.waitFor(() => expect(deaf.countRunning()).toBe(0), 10_000)

  const killed = await startFamily(aDeafFamily, 300)
  killed.transport.killSync()
  expect(killed.transport.isOpen()).toBe(false)
  await vi.waitFor(() => expect(killed.countRunning()).toBe(0), 10_000)
})

it("leaves nothing behind when its owner is killed", async () => {
  const owner = spawn(process.execPath, [
    fileURLToPath(new URL("../fixtures/owner.ts", import.meta.url))
  ])
  const [line] = (await once(owner.stdout, "data")) as [Buffer]
  const { started } = JSON.parse(line.toString()) as { started: readonly number[] }
  expect(started.filter(isRunning)).toHaveLength(2)
  owner.kill("SIGKILL")
  await vi.waitFor(() => expect(started.filter(isRunning)).toEqual([]), {
    timeout: 25_000,
    interval: 100
  })
})

it("keeps the end of a flood, without half a secret at its beginning", () => {
  const errors = new ErrorStreamTail()
  const line = Buffer.from(`password=${"4f0c9ab1d2e3887f".repeat(6)}\n`)
  for (let index = 0; index < 100_000; index++) errors.write(line)
  errors.write(Buffer.from("the end"))
  const text = errors.read()
  expect(text).toMatch(/^\[REDACTED[^\n]*\n/)
  expect(text).not.toContain("9ab1d2e3")
  expect(text.endsWith("\nthe end")).toBe(true)
  expect(text.length).toBeLessThan(64 * 1024)

  const key = `-----BEGIN PRIVATE KEY-----\n${"MIIEvQIBADANBgkqhkiG9w0BAQEF\n".repeat(50)}-----END PRIVATE KEY-----`
  errors.write(Buffer.from(`${key}\n${"The rest\n".repeat(7200)}`))
  expect(errors.read()).toMatch(/^(?:The rest\n)+$/)
})

/** Puts a program of that name first into the path: it notes its arguments and ends the processes. */
async function withTaskkill(test: (readCalls: () => Promise<string>) => Promise<void>) {
  const folder = await mkdtemp(join(tmpdir(), "taskkill-"))
  const calls = join(folder, "calls")
  const script = `#!/bin/sh\necho "$@" >>"${calls}"\nfor word; do case $word in [0-9]*) kill -9 "$word";; esac; done\n`
  await writeFile(join(folder, "taskkill.exe"), script)
  await chmod(join(folder, "taskkill.exe"), 0o755)
  vi.stubEnv("PATH", `${folder}:${process.env["PATH"]}`)
  try {
    await test(() => readFile(calls, "utf8"))
  } finally {
    vi.unstubAllEnvs()
    await rm(folder, { recursive: true })
  }
}

const start = () => spawn("sleep", ["60"])

const aHastyApp = `
  Object.defineProperty(process, "platform", { value: "win32" })
  const { spawn } = await import("node:child_process")
  const { registerAppServer } = await import("${new URL("liveAppServers.ts", import.meta.url)}")
  const child = spawn("sleep", ["60"])
  registerAppServer(child)
  process.stdout.write(String(child.pid), () => process.exit())
`

it("ends process trees of Windows with its own tool, all of them at once when the app quits", async () => {
  await withTaskkill(async (readCalls) => {
    const child = start()
    const tree = new ProcessTree(child, "win32")
    tree.signal("SIGKILL")
    expect(await tree.waitForEnd(10_000)).toBe(true)
    const children = [start(), start(), start()]
    for (const child of children) registerAppServer(child)
    expect(killAppServerTreesSync("linux")).toBeUndefined()
    expect(killAppServerTreesSync("win32")).toEqual(expect.any(Number))
    const [one, two, three] = children.map(({ pid }) => pid)
    expect(await readCalls()).toBe(
      `/PID ${child.pid} /T /F\n/PID ${one} /PID ${two} /PID ${three} /T /F\n`
    )
    await vi.waitFor(() => expect(killAppServerTreesSync("win32")).toBeUndefined(), 10_000)
    // An app that is gone before it has closed everything.
    const { stdout } = spawnSync(process.execPath, ["--input-type=module", "--eval", aHastyApp])
    expect(await readCalls()).toMatch(new RegExp(`\n/PID ${String(stdout)} /T /F\n$`))
  })
  // Without the tool at least the child ends.
  const child = start()
  const tree = new ProcessTree(child, "win32")
  tree.signal("SIGTERM")
  expect(await tree.waitForEnd(10_000)).toBe(true)
})

it.each([
  { value: undefined, command: null },
  { value: "", command: null },
  { value: "runtime", command: { program: "runtime", args: [] } },
  {
    value: `"/opt/my runtime/run" --home '/tmp/a b' -v`,
    command: { program: "/opt/my runtime/run", args: ["--home", "/tmp/a b", "-v"] }
  }
])("reads the command $value", ({ value, command }) => {
  expect(readRuntimeCommand({ OSKA_AGENT_RUNTIME: value })).toEqual(command)
  expect(readRuntimeCommand({ OSKA_AGENT_RUNTIME: value }, "own --run")).toEqual({
    program: "own",
    args: ["--run"]
  })
})
