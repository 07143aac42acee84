/*
 * Tests the emoji catalogue from the request to the lookup. Fetching runs against a real HTTP
 * server on this machine, so statuses and bodies take the same way as in use. The errors that come
 * out are then fed to the retry rules, and lookups work on small catalogues built by hand.
 */
import { createServer } from "node:http"
import type { AddressInfo } from "node:net"
import { expect, it, onTestFinished } from "vitest"
import type { CustomEmojiCatalogEntry } from "#shared/records/custom-emoji/index.ts"
import {
  createCustomEmojiCatalogQueryOptions,
  shouldRetryCustomEmojiCatalogQuery
} from "./customEmojiCatalogQuery.ts"
import { getIndexedCustomEmojis, resolveCustomEmojiEntry } from "./customEmojiEntries.ts"
import { fetchCustomEmojiCatalog } from "./fetchCustomEmojiCatalog.ts"

const anEmoji = (fields: Partial<CustomEmojiCatalogEntry> = {}): CustomEmojiCatalogEntry => ({
  asset: "a.svg",
  description: null,
  tags: [],
  aliasOf: null,
  ...fields
})

async function serve(status: number, body: string): Promise<string> {
  const server = createServer((_request, response) => response.writeHead(status).end(body))
  await new Promise<void>((resolve) => {
    // Port 0 lets the system pick a free one, which is why the address is read only after
    // listening has begun.
    server.listen(0, "127.0.0.1", resolve)
  })
  // Needs a running test, so `serve` cannot be called while tests are being declared.
  onTestFinished(() => void server.close())
  return `http://127.0.0.1:${(server.address() as AddressInfo).port}/`
}

it("takes a workspace without emojis for an empty one", async () => {
  expect(await fetchCustomEmojiCatalog(await serve(404, "Not found"))).toEqual({ emojis: {} })
})

// Both answers with status 200 fail by their body: one is not JSON, the other has a number where
// an entry belongs.
it.each([
  { status: 200, body: "<html>", asksAgain: false },
  { status: 200, body: '{"emojis":{"boat":1}}', asksAgain: false },
  { status: 403, body: "", asksAgain: false },
  { status: 503, body: "", asksAgain: true }
])("after $status $body asks again: $asksAgain", async ({ status, body, asksAgain }) => {
  // A success becomes null, so that it fails the check for an Error below.
  const error: unknown = await fetchCustomEmojiCatalog(await serve(status, body)).then(
    () => null,
    (cause: unknown) => cause
  )
  expect(error).toBeInstanceOf(Error)
  expect(shouldRetryCustomEmojiCatalogQuery(0, error)).toBe(asksAgain)
  // Three failures reach the limit, whatever the error was.
  expect(shouldRetryCustomEmojiCatalogQuery(3, error)).toBe(false)
  // Much later, since nothing else would bring the emojis back.
  const { refetchInterval } = createCustomEmojiCatalogQueryOptions({
    workspaceId: "dairy",
    fetchCatalog: fetchCustomEmojiCatalog
  })
  expect(refetchInterval({ state: { error } }) !== false).toBe(asksAgain)
})

it("finds emojis by the names that the workspace gave them", () => {
  // `ship` reaches `boat` although the case differs. `ferry` points to `ship`, which has no
  // description of its own, and gets none: aliases are followed for one step. `self` must not lead
  // to itself.
  const emojis = {
    boat: anEmoji({ description: "A boat" }),
    ship: anEmoji({ aliasOf: "BOAT" }),
    ferry: anEmoji({ aliasOf: "ship" }),
    self: anEmoji({ aliasOf: "self" })
  }
  const find = (name: string) => resolveCustomEmojiEntry(emojis, "dairy", name)
  expect(find("Boat")).toEqual({
    ...emojis.boat,
    shortcode: "boat",
    imageUrl: "/api/custom-emojis/dairy/a.svg"
  })
  // Every plain object inherits this name, so it shows that only the catalogue's own keys count.
  expect(find("constructor")).toBeUndefined()
  const descriptions = getIndexedCustomEmojis(emojis).map(({ item }) => [
    item.shortcode,
    item.description
  ])
  expect(descriptions).toEqual([
    ["boat", "A boat"],
    ["ferry", null],
    ["self", null],
    ["ship", "A boat"]
  ])
  // `toBe` asks for the same list, not an equal one.
  expect(getIndexedCustomEmojis(emojis)).toBe(getIndexedCustomEmojis(emojis))
})
