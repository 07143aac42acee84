/*
 * Checks that connections are told apart by process id, both when the open ones are listed and
 * when they are asked in turn.
 */
import { expect, it } from "vitest"
import { fromFirstLiveProcess, oneOpenPerProcess } from "./fromFirstLiveProcess.ts"

const aConnection = (name: string, id: number | undefined, isOpen = true) => ({
  name,
  isOpen: () => isOpen,
  processId: () => id
})
const a1 = aConnection("a1", 1)
const a2 = aConnection("a2", 1)
const b = aConnection("b", 2)

it("keeps one open connection for each process", () => {
  // Two without an id both stay, since nothing shows that they share a process.
  const unknown = [aConnection("u1", undefined), aConnection("u2", undefined)]
  const all = [aConnection("closed", 1, false), a1, a2, ...unknown, b]
  expect(oneOpenPerProcess(all).map(({ name }) => name)).toEqual(["a1", "u1", "u2", "b"])
})

it("asks each process once, until one answers", async () => {
  const asked: string[] = []
  const ask = async ({ name }: { readonly name: string }) => {
    asked.push(name)
    if (name !== "b") throw new Error(`${name} is silent`)
    return "yes"
  }
  expect(await fromFirstLiveProcess([a1, a2, b], ask)).toBe("yes")
  expect(asked).toEqual(["a1", "b"])
  // `a2` shares process 1 with `a1` and is skipped, so the failure of `a1` is the last one and
  // gets thrown.
  await expect(fromFirstLiveProcess([a1, a2], ask)).rejects.toThrow("a1 is silent")
  expect(await fromFirstLiveProcess([], ask)).toBeUndefined()
})
