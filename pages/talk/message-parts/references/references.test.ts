/*
 * Pins down two steps that prepare the list of sources: gathering the numbers under which one
 * source is cited, and putting the current library name on a document. Both are called directly
 * with small records, without rendering anything.
 */
import { expect, it } from "vitest"
import type { MessageReference } from "#shared/records/chat/index.ts"
import { aggregateReferences } from "./aggregateReferences.ts"
import { withLibraryName } from "./withLibraryName.ts"

/**
 * The address doubles as the id, so two calls without a second argument give the same source.
 * Without a number the key is left out, not set to undefined.
 */
const aReference = (index?: number, url = "https://a.example") => ({
  id: url,
  title: "A",
  url,
  ...(index !== undefined && { index })
})

it.each([
  {
    when: "cited three times",
    given: [aReference(1), aReference(2), aReference(1)],
    shown: [[1, 2]]
  },
  { when: "found again without a number", given: [aReference(1), aReference()], shown: [[1], []] },
  { when: "missing between others", given: [null, aReference(3), undefined], shown: [[3]] },
  {
    when: "beside another one",
    given: [aReference(1), aReference(2, "https://b.example")],
    shown: [[1], [2]]
  }
])("lists a source once that is $when", ({ given, shown }) => {
  // Only the numbers are compared, one array for each entry: 1, 2 and 1 of one address become a
  // single [1, 2], and null or undefined entries vanish.
  expect(aggregateReferences(given).map(({ aggregatedIndexes }) => aggregatedIndexes)).toEqual(
    shown
  )
})

const aDocument = (url: string): MessageReference => ({
  id: 1,
  title: "Milk",
  url,
  source: "web",
  metadata: { library_name: "Old", pages: 3 }
})

it("names the library of a document, whatever the document said before", () => {
  const names = new Map([
    ["contracts", "Contracts"],
    ["unnamed", ""]
  ])
  expect(withLibraryName(aDocument("doclib://contracts/milk"), names)).toMatchObject({
    source: "document_library",
    metadata: { library_id: "contracts", library_name: "Contracts", pages: 3 }
  })
  // An empty name still counts as found, because only undefined means that the library is not
  // known.
  expect(
    withLibraryName(aDocument("doclib://unnamed/milk"), names).metadata?.["library_name"]
  ).toBe("")
  // An unknown library and an ordinary web address both give back the very same object, hence toBe
  // and not toEqual.
  for (const url of ["doclib://gone/milk", "https://a.example"]) {
    const unchanged = aDocument(url)
    expect(withLibraryName(unchanged, names)).toBe(unchanged)
  }
})
