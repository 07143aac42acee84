/*
 * Sets several starts of an app against one another over a temporary folder, new for each test.
 * Most starts are child processes that report in lines: first the role they got, then, in an
 * owner, what later starts handed over. Two tests also use the lock in their own process, to see
 * its rejection and what it lets through to its callback.
 */
import { spawn, type ChildProcess } from "node:child_process"
import { once } from "node:events"
import { mkdtempSync, readFileSync, rmSync } from "node:fs"
import { connect } from "node:net"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { createInterface } from "node:readline"
import { setTimeout as wait } from "node:timers/promises"
import { afterEach, beforeEach, expect, it } from "vitest"
import { InstanceLock, type Launch } from "./InstanceLock.ts"

let folder: string
let started: ChildProcess[]

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "instance-lock-"))
  started = []
})
afterEach(() => {
  // SIGKILL also ends a child that is stopped, where a milder signal would stay pending.
  for (const child of started) child.kill("SIGKILL")
  rmSync(folder, { recursive: true, force: true })
})

/** Starts the app once more, as a process of its own. */
function start(name: string) {
  const script = join(import.meta.dirname, "fixtures/start.ts")
  const child = spawn(process.execPath, [script, folder, name], {
    stdio: ["ignore", "pipe", "inherit"]
  })
  started.push(child)
  // One iterator serves the child for its whole life: each call takes the line after the last one,
  // and lines that came early wait in it.
  const lines = createInterface({ input: child.stdout })[Symbol.asyncIterator]()
  const nextLine = async () => (await lines.next()).value as string
  return { name, child, nextLine }
}

it("has one owner among ten starts at once, who hears of the others; a kill frees the place", async () => {
  const starts = Array.from({ length: 10 }, (_, index) => start(`start ${index}`))
  const roles = await Promise.all(starts.map(({ nextLine }) => nextLine()))
  const owner = starts.find((_, index) => roles[index] === "owner") as (typeof starts)[number]
  const others = starts.filter((_, index) => roles[index] === "other").map(({ name }) => name)
  expect(others).toHaveLength(9)
  const heard = await Promise.all(others.map(() => owner.nextLine()))
  // The order in which launches arrive is open, hence the sets. Nine lines that give nine
  // different names also show that no launch was heard twice.
  expect(new Set(heard)).toEqual(new Set(others))

  // A killed owner leaves its file 1 behind. Nobody answers at the address in it, so the next
  // start takes number 2.
  owner.child.kill("SIGKILL")
  await once(owner.child, "exit")
  expect(await start("next").nextLine()).toBe("owner")
})

it("lets a start wait for an owner that is ending, and take its place", async () => {
  const owner = start("owner")
  expect(await owner.nextLine()).toBe("owner")
  // Listened for before the signal, since the exit comes while the next start is awaited.
  const ended = once(owner.child, "exit")
  owner.child.kill("SIGTERM")
  await wait(100)
  const next = start("next")
  expect(await next.nextLine()).toBe("owner")
  // Code 0 and no signal: the owner came to its own end and was not cut off by SIGTERM.
  expect(await ended).toEqual([0, null])
})

it("says that the owner is stuck", async () => {
  const owner = start("owner")
  expect(await owner.nextLine()).toBe("owner")
  // The system still accepts connections for a stopped process, so the request connects, hears
  // nothing and gives up after the 5 seconds of the answer limit.
  owner.child.kill("SIGSTOP")
  const launch = { argv: [], workingDirectory: "/", additionalData: "later" }
  const request = new InstanceLock(folder, () => {}).request(launch)
  await expect(request).rejects.toMatchObject({ reason: "not-answering" })
  // The launch has waited in the socket and is read once the owner goes on.
  owner.child.kill("SIGCONT")
  expect(await owner.nextLine()).toBe("later")
})

it("hears nothing of what others send to its socket, and goes on", async () => {
  const launches: Launch[] = []
  const owner = new InstanceLock(folder, (launch) => launches.push(launch))
  const launch = { argv: ["app", "app:link"], workingDirectory: "/", additionalData: { id: 1 } }
  expect(await owner.request(launch)).toBe(true)

  // An empty folder counts as number 0, so the first owner is in file 1.
  const { address } = JSON.parse(readFileSync(join(folder, "1"), "utf8")) as { address: string }
  // Nothing at all, a launch that is not sealed, and 9 MiB where 8 are the limit.
  for (const bytes of [Buffer.alloc(0), JSON.stringify(launch), Buffer.alloc(9 * 1024 * 1024)]) {
    await new Promise((resolve) => {
      // The answer has to be read away, or the socket would never come to its close.
      const socket = connect(address, () => socket.end(bytes))
      socket
        .on("error", () => {})
        .on("close", resolve)
        .resume()
    })
  }
  expect(await new InstanceLock(folder, () => {}).request(launch)).toBe(false)
  // The sealed launch of the second lock is the one that arrives; an owner's own launch does not
  // go to its callback.
  expect(launches).toEqual([launch])
  owner.release()
})
