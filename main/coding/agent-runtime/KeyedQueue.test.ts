/*
 * Holds the first task of key a on a promise, so the log shows key b overtaking it, and the second
 * task of a running although the first has thrown.
 */
import { expect, it } from "vitest"
import { KeyedQueue } from "./KeyedQueue.ts"

it("runs tasks of one key in order, also after one that fails", async () => {
  const queue = new KeyedQueue<string>()
  const log: string[] = []
  const { promise: isFree, resolve: free } = Promise.withResolvers<void>()
  const first = queue.run("a", async () => {
    await isFree
    log.push("first")
    throw new Error("No")
  })
  const second = queue.run("a", () => log.push("second"))
  await queue.run("b", () => log.push("other key"))
  free()
  await expect(first).rejects.toThrow("No")
  await second
  expect(log).toEqual(["other key", "first", "second"])
})
