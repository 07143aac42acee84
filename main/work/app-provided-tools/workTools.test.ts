/*
 * Checks that a new generation of the policy drops finished results, while a run still under way
 * is shared until it settles.
 */
import { expect, it, vi } from "vitest"
import { makeWorkAppProvidedTools } from "./makeWorkAppProvidedTools.ts"

it("gives no answer again once something else is allowed", async () => {
  let generation = 0
  const { promise, resolve } = Promise.withResolvers<unknown>()
  const execute = vi.fn(async (): Promise<unknown> => "shown").mockReturnValueOnce(promise)
  const open = {
    name: "open",
    description: "",
    inputSchema: {},
    outputSchema: {},
    requiresConfirmation: false,
    execute
  }
  const { executeCallback } = makeWorkAppProvidedTools(
    [{ name: "tabs", description: "", tools: [open] }],
    { generation: () => generation }
  )
  const call = (callbackId: string) =>
    executeCallback({ callbackId, name: "tabs__open", arguments: {} })

  // Only the first run gets the open promise; later ones give "shown". "late" and "a" make two
  // runs, and the second call of "a" none.
  const late = call("late")
  await call("a")
  await call("a")
  expect(execute).toHaveBeenCalledTimes(2)
  // The next call reads 1 where 0 was known, so the result of "a" is dropped.
  generation += 1
  await call("a")
  expect(execute).toHaveBeenCalledTimes(3)
  // Who asks while it runs shares it, and its answer is an old one when it comes.
  const shared = call("late")
  resolve("late")
  expect(await Promise.all([late, shared])).toEqual(["late", "late"])
  // The run began under the old generation, so its result was removed once it settled, and this
  // call runs the tool anew.
  expect(await call("late")).toBe("shown")
})
