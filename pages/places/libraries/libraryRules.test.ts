/*
 * Checks the small rules behind the library pages as plain functions, from access labels and
 * accepted upload types to paging, web addresses, filter rules, shares and dates. Nothing is
 * rendered and no service is asked: the tests pass in values and compare what comes back. The
 * clock, the number format and the size texts are handed in as well, so the results don't hang on
 * the day or on the machine's language.
 */
import { expect, it } from "vitest"
import { getFirstFormErrorMessage } from "./crawler/getFirstFormErrorMessage.ts"
import { saveRule, type UrlFilterRule } from "./crawler/urlFilterRules.ts"
import { findSortKey } from "./documents/documentSorting.ts"
import texts from "./en.json" with { type: "json" }
import { aLibrary } from "./examples/answerLibraries.ts"
import { getLibraryAccess } from "./list/libraryAccess.ts"
import { isRecent } from "./list/ListDate.tsx"
import { firstTokenPage, goToTokenPage } from "./list/tokenPages.ts"
import { mapSharingToEntry, withGranted } from "./sharing/libraryShares.ts"
import { getAcceptedFileTypes, partitionAcceptedFiles } from "./upload/acceptedFileTypes.ts"
import { formatBytes } from "./upload/useFormatBytes.ts"
import { normalizeWebpageUrl } from "./webpages/normalizeWebpageUrl.ts"

it.each([
  { when: "one member", library: {}, access: "private" },
  { when: "two members", library: { explicit_user_members_count: 2 }, access: "shared" },
  { when: "the scope", library: { sharing_scope: "shared" }, access: "shared" },
  {
    when: "a role of the workspace",
    library: { workspace_sharing_role: "Viewer", sharing_scope: "private" },
    access: "workspace"
  }
] as const)("tells access by $when", ({ library, access }) => {
  // The first case overrides nothing, so the example library itself has to count as private.
  expect(getLibraryAccess(aLibrary(library))).toBe(access)
})

it("accepts what the service names, and pictures that can become such", () => {
  const supported = {
    accepted_types: { " Application/PDF ": ".PDF", "image/png": "png", "": "x", "text/x": " " }
  }
  // The untidy entries are deliberate: the type comes out trimmed and in lower case, and "png"
  // gets its dot. Neither the entry without a type nor the one without an ending turns up among
  // the first four.
  const accepted = getAcceptedFileTypes(supported)
  expect(accepted?.inputAcceptTypes.slice(0, 4)).toEqual([
    ".pdf",
    ".png",
    "application/pdf",
    "image/png"
  ])
  // The bare name "pdf" has no dot and so no ending, which is why it is refused although the word
  // matches an accepted ending.
  const files = ["a.PDF", "b.bmp", "c.exe", "pdf"].map((name) => new File([], name))
  const names = (accepted: ReturnType<typeof getAcceptedFileTypes>) =>
    partitionAcceptedFiles(files, accepted).acceptedFiles.map(({ name }) => name)
  expect(names(accepted)).toEqual(["a.PDF", "b.bmp"])
  // Who wants few kinds wants no others that are made into them.
  expect(names(getAcceptedFileTypes(supported, ["png", "pdf"]))).toEqual(["a.PDF"])
  // No answer from the service means that nothing is accepted, not that everything is.
  expect(names(getAcceptedFileTypes(undefined))).toEqual([])
})

/**
 * Fixed to "en", so that 1.25 is written with a point wherever the test runs.
 */
const format = (value: number, options: Intl.NumberFormatOptions) =>
  new Intl.NumberFormat("en", options).format(value)

const say = (word: keyof typeof texts.Libraries.size) => texts.Libraries.size[word]

// Units step by 1024: 1,310,720 / 1024² is 1.25 MB. TB is the last unit, so 1024⁶ bytes stay 1024²
// = 1048576 TB, written without grouping.
it.each([
  [-1, "Invalid size"],
  [0, "0 Bytes"],
  [1023, "1023 Bytes"],
  [1024, "1 KB"],
  [1_310_720, "1.25 MB"],
  [1024 ** 6, "1048576 TB"]
])("writes %d bytes as %s", (bytes, text) => {
  expect(formatBytes(bytes, 2, format, say)).toBe(text)
})

it("goes through pages of which each tells only the next", () => {
  // Page 1 lies one past the empty token list, so "b" is appended together with the 10 rows of the
  // page that is left.
  const second = goToTokenPage(firstTokenPage, 1, { nextPageToken: "b", rowCount: 10 })
  const third = goToTokenPage(second, 2, { nextPageToken: "c", rowCount: 10 })
  expect(third).toEqual({ pageTokens: ["b", "c"], previousPageSizes: [10, 10] })
  // Without a next token the very same object comes back, hence `toBe`. Going back from page 2 to
  // page 1 drops the last token and the last size.
  expect(goToTokenPage(third, 3, { nextPageToken: null, rowCount: 4 })).toBe(third)
  expect(goToTokenPage(third, 1, { nextPageToken: null, rowCount: 4 })).toEqual(second)
})

// A missing scheme becomes https, and blanks around the address and the part after # are dropped.
// Other schemes, a host without a dot and an empty text give null.
it.each([
  { typed: " market.example/hours#now ", url: "https://market.example/hours" },
  { typed: "HTTP://Market.example", url: "http://market.example/" },
  { typed: "ftp://market.example", url: null },
  { typed: "javascript:alert(1)", url: null },
  { typed: "market", url: null },
  { typed: "", url: null }
])("takes “$typed” as $url", ({ typed, url }) => expect(normalizeWebpageUrl(typed)).toBe(url))

it("keeps a rule in its place, and saves none without a text", () => {
  const rules: readonly UrlFilterRule[] = ["a", "b"].map((id) => ({
    id,
    operator: "include_contains",
    value: id
  }))
  const draft = { id: "a", type: "exclude", verb: "equals", value: " /x " } as const
  // Type and verb are joined to one operator, the value is trimmed, and the rule stays first
  // because its id was found there.
  expect(saveRule(rules, draft)).toEqual([
    { id: "a", operator: "exclude_equals", value: "/x" },
    rules[1]
  ])
  // A draft without an id is a new rule: two rules become three.
  expect(saveRule(rules, { ...draft, id: null })).toHaveLength(3)
  expect(saveRule(rules, { ...draft, value: "  " })).toBeNull()
  expect(saveRule(rules, { ...draft, verb: undefined })).toBeNull()
})

it("finds the first thing that is wrong with a form", () => {
  const errors = { rules: [undefined, { value: { message: "No text" } }], name: { message: "No" } }
  // The empty slot in `rules` is skipped, and the nested message wins because `rules` comes before
  // `name`.
  expect(getFirstFormErrorMessage(errors)).toBe("No text")
  expect(getFirstFormErrorMessage({ name: { type: "required" } })).toBeUndefined()
})

it("sorts by the first column that the service knows", () => {
  expect(findSortKey([{ id: "size", desc: true }])).toBe("size_desc")
  expect(findSortKey([{ id: "state", desc: true }])).toBeUndefined()
  expect(findSortKey([])).toBeUndefined()
})

const share = (kind: string, role: string) => ({
  library_id: "recipes",
  user_id: null,
  org_id: null,
  share_with_type: kind,
  share_with_uuid: "one",
  role
})

it("lists shares of people and groups, the owner’s to be read only", () => {
  expect(mapSharingToEntry(share("Group", "Editor"))).toEqual({
    subject: { type: "group", id: "one", relation: "editor" },
    relation: "editor"
  })
  expect(mapSharingToEntry(share("User", "Owner"))).toMatchObject({ isOwner: true, readOnly: true })
  expect(mapSharingToEntry(share("Workspace", "Viewer"))).toBeNull()
  expect(mapSharingToEntry(share("User", "Auditor"))).toBeNull()
  // A grant to somebody who already has a share replaces it, so one entry is left and not two.
  const given = withGranted([share("User", "Viewer")], share("User", "Editor"))
  expect(given.map(({ role }) => role)).toEqual(["Editor"])
})

it("says of the last days how long ago they were", () => {
  const now = new Date("2026-04-14T08:00:00Z")
  // Twelve hours are 0 full days, within the limit of 2; exactly three days are 3 and beyond it.
  expect(isRecent(new Date("2026-04-13T20:00:00Z"), now)).toBe(true)
  expect(isRecent(new Date("2026-04-11T08:00:00Z"), now)).toBe(false)
})
