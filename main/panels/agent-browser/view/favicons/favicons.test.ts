/*
 * Runs the favicon functions on tables of cases, from which addresses may show an icon, through
 * sizes and formats, to the choice among links and the loading itself. Most are pure functions and
 * get plain values; only `loadFavicon` is asynchronous, and its `fetch` is a stub that hands out
 * prepared answers in order. The rows for the choice follow the order of rules in
 * `compareFaviconCandidates`, so swapping two rules there can make a row fail.
 */
import { expect, it, test } from "vitest"
import { browserPanelFavicon } from "#shared/desktop/links/index.ts"
import type { FaviconLinkMetadata } from "#shared/desktop/modules/browser/frameMessages.ts"
import { DESKTOP_APP_ORIGIN } from "../../../../base/app/index.ts"
import { blocksBundledImageRedirect } from "./blocksBundledImageRedirect.ts"
import { inferFaviconSizeFromUrl, parseSizesAttribute } from "./faviconSize.ts"
import { FormatRank, formatRankFromMimeType, formatRankFromUrl } from "./formatRank.ts"
import { loadFavicon } from "./loadFavicon.ts"
import { allowedBrowserFavicons, selectBrowserFavicon } from "./selectBrowserFavicon.ts"

const page = "https://cheese.example/shop"
/**
 * Its icon passes from port 3000 and not from port 4000, so another port on the same machine
 * counts as foreign.
 */
const dev = "http://localhost:3000/"

test.each([
  { icon: "https://cdn.example/a.png", on: page, isShown: true },
  { icon: "http://cdn.example/a.png", on: page, isShown: false },
  { icon: "data:image/png;base64,AA", on: page, isShown: true },
  { icon: "data:text/plain,a", on: page, isShown: false },
  { icon: "data:Image/png,a", on: page, isShown: false },
  { icon: "wendle://files/a.png", on: page, isShown: false },
  { icon: "http://localhost:3000/a.png", on: dev, isShown: true },
  { icon: "http://localhost:4000/a.png", on: dev, isShown: false },
  { icon: "https://localhost./a.png", on: page, isShown: false },
  { icon: "https://app.localhost/a.png", on: page, isShown: false },
  { icon: "https://127.1/a.png", on: page, isShown: false },
  { icon: "https://[::ffff:127.0.0.1]/a.png", on: page, isShown: false },
  { icon: "http://[::1]/a.png", on: "no address", isShown: false },
  { icon: "no address", on: page, isShown: false }
])("shows $icon for $on: $isShown", ({ icon, on, isShown }) => {
  expect(browserPanelFavicon(on, icon)).toBe(isShown ? icon : null)
})

// The shorter side counts, so 48x16 gives 16. In the row with 9000x9000, 4 and 9000 lie outside 8
// to 1024, while "16" and "x16" are no pairs and become NaN, which the range check drops too.
test.each([
  ["16x16 32x32", 32],
  ["48x16", 16],
  [" 64X64\n", 64],
  ["any", null],
  ["4x4 9000x9000 16 x16", null],
  ["", null]
])("reads the sizes %j", (sizes, size) => {
  expect(parseSizesAttribute(sizes)).toBe(size)
})

// Only the last part of the path is searched: the 2024 of a folder and the query `?v=2` don't
// count. A data address gives null before its text is searched.
test.each([
  ["https://a.example/favicon-32x32.png", 32],
  ["https://a.example/icon_64.png?v=2", 64],
  ["https://a.example/2024/favicon.ico", null],
  ["data:image/png;base64,32x32", null]
])("reads a size in %s", (url, size) => {
  expect(inferFaviconSizeFromUrl(url)).toBe(size)
})

it("ranks formats by what is declared, else by the address", () => {
  // An unknown type still ranks as `Other`, but a blank one gives null, which lets
  // `buildFaviconCandidate` fall back to the address.
  expect([" Image/PNG ", "image/x-icon", "text/html", ""].map(formatRankFromMimeType)).toEqual([
    FormatRank.ModernRaster,
    FormatRank.Ico,
    FormatRank.Other,
    null
  ])
  const urls = ["https://a.example/A.WEBP?b", "https://a.example/a.ico", "data:,a", "no address"]
  expect(urls.map(formatRankFromUrl)).toEqual([
    FormatRank.ModernRaster,
    FormatRank.Ico,
    FormatRank.Other,
    FormatRank.Other
  ])
})

/**
 * By default a link applies now, is no alternate and declares neither type nor size, so a row
 * names just the fields that its rule needs.
 */
const link = (name: string, fields: Partial<FaviconLinkMetadata> = {}): FaviconLinkMetadata => ({
  href: `https://a.example/${name}`,
  rel: "icon",
  type: "",
  sizes: "",
  mediaMatches: true,
  ...fields
})

// Several losers would win by a later rule. The dark SVG has quality 3 against 0 for the 16 pixel
// PNG, yet media is compared first; the alternate PNG has the better format and comes first, yet
// being primary counts before both. In the last row all else is equal, and place 0 beats place 1.
test.each<{ what: string; links: FaviconLinkMetadata[]; best: string }>([
  {
    what: "an icon for this theme before any other",
    links: [link("dark.svg", { mediaMatches: false }), link("a.png", { sizes: "16x16" })],
    best: "a.png"
  },
  {
    what: "a drawing before pictures",
    links: [link("a.png", { sizes: "32x32" }), link("b", { type: "image/svg+xml" })],
    best: "b"
  },
  {
    what: "the smallest of the sharp ones",
    links: [link("a.png", { sizes: "64x64" }), link("b.png", { sizes: "32x32" })],
    best: "b.png"
  },
  {
    what: "the largest of the small ones",
    links: [link("a.png", { sizes: "16x16" }), link("b.png", { sizes: "24x24" })],
    best: "b.png"
  },
  {
    what: "an unknown size before a small one",
    links: [link("a.png", { sizes: "16x16" }), link("b.png")],
    best: "b.png"
  },
  {
    what: "the page's first choice",
    links: [link("a.png", { rel: "alternate icon" }), link("b.ico")],
    best: "b.ico"
  },
  { what: "a newer format", links: [link("a.ico"), link("b.png")], best: "b.png" },
  { what: "the first one", links: [link("a.png"), link("b.png")], best: "a.png" }
])("chooses $what", ({ links, best }) => {
  const urls = links.map(({ href }) => href)
  expect(selectBrowserFavicon(urls, links)).toBe(`https://a.example/${best}`)
})

it("takes a single icon as it is, and counts each once", () => {
  // The http address is refused on an https page and the repeated one is merged, which leaves one.
  // With fewer than two, the metadata isn't looked at, so an icon for another theme is still
  // taken.
  const urls = ["https://a.example/a", "http://a.example/b", "https://a.example/a"]
  const allowed = allowedBrowserFavicons(page, urls)
  expect(allowed).toEqual(["https://a.example/a"])
  expect(selectBrowserFavicon(allowed, [link("a", { mediaMatches: false })])).toBe(allowed[0])
  expect(selectBrowserFavicon([])).toBeNull()
})

test.each([
  { leadsTo: "http://cdn.example/a.png", isBlocked: true },
  { leadsTo: "https://cdn.example/a.png", isBlocked: false },
  { leadsTo: "/b.png", isBlocked: false },
  { leadsTo: "https://", isBlocked: true },
  { leadsTo: undefined, isBlocked: false },
  { leadsTo: "http://cdn.example/a.png", origin: page, isBlocked: false },
  { leadsTo: "http://cdn.example/a.png", status: 200, isBlocked: false }
])("blocks an image that leads to $leadsTo: $isBlocked", (row) => {
  const { leadsTo, isBlocked, origin = DESKTOP_APP_ORIGIN, status = 302 } = row
  const details = {
    url: "https://a.example/a.png",
    initiatorOrigin: origin,
    resourceType: "image",
    statusCode: status,
    responseHeaders: leadsTo === undefined ? {} : { Location: [leadsTo] }
  }
  expect(blocksBundledImageRedirect(details)).toBe(isBlocked)
})

// A `Response` made from a string is declared as text/plain, so "ab" after the redirect is
// labelled image/x-icon. The endless redirect stops after six requests, the first and five more,
// so nine answers suffice. The film's 200,000 bytes exceed the limit of 100,000.
test.each([
  {
    what: "a picture",
    answers: [new Response("ab", { headers: { "content-type": "image/png" } })],
    icon: "data:image/png;base64,YWI="
  },
  {
    what: "a redirect to another site",
    answers: [redirectTo("https://cdn.example/a"), new Response("ab")],
    icon: "data:image/x-icon;base64,YWI="
  },
  {
    what: "a redirect to this machine",
    answers: [redirectTo("https://localhost/a"), new Response("ab")],
    icon: null
  },
  {
    what: "a redirect without end",
    answers: Array.from({ length: 9 }, () => redirectTo("/again")),
    icon: null
  },
  { what: "a film", answers: [new Response("a".repeat(200_000))], icon: null },
  { what: "nothing", answers: [new Response("Not here", { status: 404 })], icon: null }
])("loads an icon where there is $what", async ({ answers, icon }) => {
  // `shift` empties the list, so it works on a copy and leaves the row's own answers whole.
  const left = [...answers]
  const fetch = async () => left.shift()!
  expect(await loadFavicon({ fetch }, page, "https://cheese.example/icon")).toBe(icon)
})

/**
 * The table above calls this while the module loads, which works because a function declaration is
 * hoisted; a `const` arrow here would throw.
 */
function redirectTo(location: string): Response {
  return new Response(null, { status: 302, headers: { location } })
}
