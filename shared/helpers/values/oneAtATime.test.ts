/*
 * Drives `oneAtATime` with work whose promises the test settles by hand, so that calls can be
 * placed exactly while a run is still going on.
 */
import { expect, it } from "vitest"
import { oneAtATime } from "./oneAtATime.ts"

it("gives all who call meanwhile one further run, also after one that has failed", async () => {
  // One entry for each time the work really starts, with its argument and the handle that ends it.
  const runs: { readonly value: number; readonly end: PromiseWithResolvers<string> }[] = []
  const work = oneAtATime((value: number) => {
    const end = Promise.withResolvers<string>()
    runs.push({ value, end })
    return end.promise
  })
  const first = work(1)
  const [second, third, fourth] = [work(2), work(3), work(4)]
  // A run waits one microtask before it calls the work. Without this line `runs[0]` would not
  // exist yet.
  await Promise.resolve()
  runs[0]!.end.reject(new Error("No"))
  await expect(first).rejects.toThrow("No")
  // The further run starts only after the failed one has cleaned up, some microtasks later, hence
  // the polling.
  await expect.poll(() => runs.length).toBe(2)
  runs[1]!.end.resolve("done")
  expect(await Promise.all([second, third, fourth])).toEqual(["done", "done", "done"])
  const last = work(5)
  await expect.poll(() => runs.length).toBe(3)
  runs[2]!.end.resolve("again")
  expect(await last).toBe("again")
  // 2 and 3 never reach the work: each newer call replaced the waiting argument, so the shared run
  // got 4. The call with 5 came when nothing ran and started its own.
  expect(runs.map(({ value }) => value)).toEqual([1, 4, 5])
})
