/*
 * Tests the registry of tools that the app runs itself, by way of one tool whose parts each test
 * may replace. A call passes a check of its input, the tool, and a check of its output, and the
 * tests look at the result or the message that comes back. Results are kept by callback id, so
 * using an id again asks for the earlier result and not for another run.
 */
import { expect, it, vi } from "vitest"
import { createAppProvidedToolsRegistry } from "./createAppProvidedToolsRegistry.ts"
import type { RegisteredTool } from "./executeTool.ts"

/** A registry with one tool, "cellar__measure". */
function aRegistry(fields: Partial<RegisteredTool> = {}) {
  const measure: RegisteredTool = {
    name: "measure",
    description: "",
    inputSchema: { type: "object", properties: { room: { type: "string" } }, required: ["room"] },
    outputSchema: {},
    requiresConfirmation: false,
    execute: async () => 11,
    ...fields
  }
  const registry = createAppProvidedToolsRegistry([
    { name: "cellar", description: "", tools: [measure] }
  ])
  const call = (callbackId: string, input: unknown = { room: "cold" }, name = "cellar__measure") =>
    registry.executeCallback({ callbackId, name, arguments: input })
  return { registry, call }
}

it("runs each callback once, whatever became of it", async () => {
  const { promise, resolve } = Promise.withResolvers<unknown>()
  const execute = vi.fn(() => promise)
  const { call } = aRegistry({ execute })
  // Both calls come before the tool has answered, so the second gets the promise that the first
  // has stored.
  const results = [call("a"), call("a")]
  resolve({ celsius: 11 })
  expect(await Promise.all(results)).toEqual([{ celsius: 11 }, { celsius: 11 }])
  // The input is not looked at again under a known id: "a" still gives what the cold room gave.
  expect(await call("a", { room: "warm" })).toEqual({ celsius: 11 })
  expect(execute).toHaveBeenCalledExactlyOnceWith({ room: "cold" })
  // A rejection is kept like a result. The two calls of "b" add one run, which makes two in all.
  execute.mockRejectedValue(new Error("It is dark"))
  await expect(call("b")).rejects.toThrow("It is dark")
  await expect(call("b")).rejects.toThrow("It is dark")
  expect(execute).toHaveBeenCalledTimes(2)
})

it("tells the model why a call cannot be", async () => {
  await expect(aRegistry().call("a", {}, "cellar__heat")).rejects.toThrow(
    "Unknown app-provided tool cellar__heat"
  )
  await expect(aRegistry().call("a", { room: 5 })).rejects.toThrow(/^\/room: /)
  // The tool gives 11 where a string is promised. The fault lies at the root, so the message
  // starts without a path, unlike the one for /room.
  await expect(aRegistry({ outputSchema: { type: "string" } }).call("a")).rejects.toThrow(/^(?!\/)/)
  // The empty output schema lets a Date through, and the JSON check after it refuses it.
  await expect(aRegistry({ execute: async () => new Date() }).call("a")).rejects.toThrow(
    "App-provided tool output must be valid JSON"
  )
})

it("tells what it has, without how it is done", () => {
  const [group] = aRegistry().registry.getCatalog().groups
  expect(group?.tools.map((tool) => Object.keys(tool))).toEqual([
    ["name", "description", "inputSchema", "outputSchema", "requiresConfirmation"]
  ])
  // One bad name makes the whole registry throw when it is created, whereas a local MCP tool of
  // that name is merely left out.
  expect(() => aRegistry({ name: "…" })).toThrow()
})
