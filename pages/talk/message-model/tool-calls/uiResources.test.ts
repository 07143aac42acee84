/*
 * Checks the request made for a plugin's view and the reloading of cached views after a change.
 * Both halves hang together through the query key: the refresh finds its views by the `input` that
 * toReadUiResourceInput has built.
 */
import { QueryClient } from "@tanstack/react-query"
import { expect, it } from "vitest"
import { refreshPluginViewUiResources, toReadUiResourceInput } from "./uiResources.ts"

const uri = "ui://board"
const board = { type: "plugin", pluginName: "board" } as const

it("names the chat and the call only to plugins", () => {
  const place = { chatId: "a", toolCallId: "1", uri }
  const request = { uri, htmlByUrl: true }
  expect(toReadUiResourceInput({ ...place, provider: board })).toEqual({
    ...request,
    provider: { ...board, chatId: "a" },
    toolCallId: "1"
  })
  const connector = { type: "connector" } as const
  expect(toReadUiResourceInput({ ...place, provider: connector })).toEqual({
    ...request,
    provider: connector
  })
  // Without a chat, a plugin's provider is passed on as it came.
  expect(toReadUiResourceInput({ uri, provider: board })).toEqual({ ...request, provider: board })
})

it.each([
  { chatId: undefined, loadedAgain: ["board a", "board b"] },
  { chatId: "b", loadedAgain: ["board b"] }
])("loads the views of a changed plugin again: in chat $chatId", async ({ chatId, ...row }) => {
  const queryClient = new QueryClient()
  const loaded: string[] = []
  const views = [
    { pluginName: "board", chatId: "a" },
    { pluginName: "board", chatId: "b" },
    { pluginName: "clock", chatId: "b" }
  ]
  for (const view of views) {
    const input = toReadUiResourceInput({ ...view, provider: { type: "plugin", ...view }, uri })
    await queryClient.fetchQuery({
      queryKey: [["integrations", "readUiResource"], { input, type: "query" }],
      // push returns the new length, which serves as the query's data; a query function must not
      // give undefined.
      queryFn: () => loaded.push(`${view.pluginName} ${view.chatId}`)
    })
  }
  // Forgets the first loads, so that what is recorded afterwards comes from the refresh. No
  // component watches these queries, so they load again just because inactive ones are included.
  loaded.length = 0
  await refreshPluginViewUiResources(queryClient, { pluginName: "board", chatId })
  expect(loaded).toEqual(row.loadedAgain)
})
