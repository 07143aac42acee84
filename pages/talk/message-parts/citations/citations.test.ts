/*
 * Checks the plain functions behind citations, without rendering: where a source leads, how its
 * passages are cut and chosen, which text stands before a citation, and which sources an answer
 * lists. The small builders below make references and chunks, so each case states just the fields
 * it is about.
 */
import { expect, it } from "vitest"
import type { ContentChunk, MessageReference } from "#shared/records/chat/index.ts"
import { deduplicateSnippets, getCitableExtracts } from "./citableExtracts.ts"
import { getMessageSources } from "./getMessageSources.ts"
import { getMostRelevantExtract } from "./getMostRelevantExtract.ts"
import { getReferenceContexts } from "./getReferenceContexts.ts"
import {
  containsCitationSearchParams,
  getReferenceHref,
  mapSourceToHostname
} from "./referenceLinks.ts"
import { truncateText } from "./truncateText.ts"

const aReference = (fields: Partial<MessageReference> = {}): MessageReference => ({
  id: 1,
  title: "Milk price",
  ...fields
})
const text = (text: string): ContentChunk => ({ type: "text", text })
/**
 * Takes numbers and strings, since the ids of citations and references may differ in type and are
 * compared as strings.
 */
const cite = (...referenceIds: (string | number)[]): ContentChunk => ({
  type: "reference",
  referenceIds
})

// Sources with a name of their own keep it as host, whatever their address. A canonical link wins
// over the address, and what is no full web address, or has a scheme such as `javascript:`, leads
// nowhere.
it.each([
  { source: "AFP", url: "newsml.1", href: null, host: "AFP" },
  { source: "memories", href: null, host: "memories" },
  { source: "document_library", href: "/libraries", host: "document_library" },
  {
    source: "document_library",
    url: "doclib://contracts/milk 1",
    href: "/libraries/contracts?document=milk%201",
    host: "document_library"
  },
  {
    source: "document_library",
    url: "milk",
    metadata: { library_id: "contracts" },
    href: "/libraries/contracts?document=milk",
    host: "document_library"
  },
  { url: "https://dairy.example/a", href: "https://dairy.example/a", host: "dairy.example" },
  {
    url: "https://cache.example/1",
    metadata: { canonical_link: "https://dairy.example/a" },
    href: "https://dairy.example/a",
    host: "dairy.example"
  },
  { url: "dairy.example/a", href: null, host: null },
  { url: "javascript:alert(1)", href: null, host: null }
])("leads from $source $url to $href", ({ href, host, ...fields }) => {
  const reference = aReference(fields)
  expect(getReferenceHref(reference)).toBe(href)
  expect(mapSourceToHostname(reference)).toBe(host)
})

// Order does not matter and the first address may hold more, but repeats count: one `a=1` does not
// satisfy a citation that asks for two.
it.each([
  ["?b=2&a=1&a=1", "?a=1&b=2", true],
  ["?a=1", "?a=1&a=1", false],
  ["?a=1", "?a=2", false]
])("finds in %s what %s asks for: %s", (tool, citation, isContained) => {
  const urls = [tool, citation].map((search) => new URL(search, "https://dairy.example/")) as [
    URL,
    URL
  ]
  expect(containsCitationSearchParams(...urls)).toBe(isContained)
})

it("reads a source's passages and leaves the source as it was", () => {
  const snippets = ["fell", "The price fell. It stays there.", "The price fell. It stays there."]
  const reference = aReference({ snippets: [...snippets] })
  // "fell" stands inside the longer passage and the third equals the second, so one is left. Its
  // two sentences of three words are then cut after two words each.
  expect(deduplicateSnippets(snippets)).toEqual([snippets[1]])
  expect(getCitableExtracts(reference, 2)).toEqual(["The price", "fell.", "It stays", "there."])
  // Sorting by length must work on a copy; the order here would reveal a change in place.
  expect(reference.snippets).toEqual(snippets)
})

it("chooses the passage that reads most like the sentence", async () => {
  // Case and outer spaces do not count, so the last two both match fully. The earlier one wins and
  // comes back as it was written.
  const extracts = ["Wholly different", " THE PRICE FELL ", "the price fell"]
  expect(await getMostRelevantExtract("The price fell", extracts)).toEqual({
    textChoice: extracts[1],
    score: 100,
    extractIndex: 1
  })
  // Two of four characters agree, which makes 50.
  expect((await getMostRelevantExtract("abcd", ["abxx"])).score).toBe(50)
  await expect(getMostRelevantExtract("a", [])).rejects.toThrow("empty fuzzy extract")
})

it("knows what stands before each citation", () => {
  const long = `${"a".repeat(50)}${"b".repeat(80)}`
  const call: ContentChunk = { type: "tool_call", id: "1", name: "search", isDone: true }
  // The keys of the result are positions in this list, not ids. Citations at 1 and 2 follow each
  // other and share the last 80 of 130 characters, though 2 has no reference. The empty text
  // before 4 and the tool call before 7 leave them without context.
  const chunks = [text(long), cite(1), cite(2), text(""), cite(1), text("c"), call, cite(1)]
  expect([...getReferenceContexts(chunks, [aReference()])]).toEqual([
    [1, "b".repeat(80)],
    [2, "b".repeat(80)],
    [4, undefined],
    [7, undefined]
  ])
})

// Leading spaces stay and do not count as words. `getSpansFromText` relies on getting an exact
// prefix, because it goes on at the length of the cut.
it.each([
  ["  one two three", 2, "  one two"],
  ["one two", 5, "one two"]
])("cuts %j to %i words", (text, maxWords, cut) => {
  expect(truncateText(text, maxWords)).toBe(cut)
})

it("lists what an answer cites, with articles as the answer tells of them", () => {
  const article = aReference({ id: 7, source: "AFP", url: "newsml.1", title: "Old title" })
  const references = [
    article,
    { ...article, id: 8 },
    aReference({ id: "9" }),
    aReference({ id: 10 })
  ]
  const found: ContentChunk = {
    type: "afp_search_result",
    articleId: "newsml.1",
    title: "New title",
    meta: { uri: "afp-1" }
  }
  // 7 and 8 share an address, so they merge into one article, told as the search result has it.
  // The number 9 finds the id "9", and 10 is left out because nothing cites it.
  const sources = getMessageSources({ contentChunks: [found, cite("7", "8"), cite(9)], references })
  expect(sources.map(({ id, title }) => [id, title])).toEqual([
    ["afp-1", "New title"],
    ["9", "Milk price"]
  ])
})

/**
 * The address serves as the id of the call here, and later as the id of the source made from its
 * result.
 */
const aSearch = (url: string): ContentChunk => ({
  type: "tool_call",
  id: url,
  name: "web_search",
  isDone: true,
  publicResult: { sources: [{ title: "A page", url }] }
})

it("lists what an answer has found, once, when it cites nothing", () => {
  const url = "https://a.example/"
  const contentChunks = [aSearch(url), aSearch(url), text("Well.")]
  const found = [{ id: url, title: "A page", url }]
  // Both searches give the same source key, so the second result is dropped.
  expect(getMessageSources({ contentChunks, references: null })).toEqual(found)
  // One citation is enough to turn the search results off, even when no reference matches it.
  expect(
    getMessageSources({ contentChunks: [...contentChunks, cite(1)], references: null })
  ).toEqual([])
})
