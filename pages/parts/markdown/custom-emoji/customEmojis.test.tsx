/*
 * Checks how shortcodes are drawn, highlighted, split for animation and read from an icon.
 * `openWorkspace` puts a session and a catalogue into the shared query cache and clears it after
 * the test, so that a test without it finds nobody signed in.
 */
import { expect, it, onTestFinished } from "vitest"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { draw } from "../fixtures/draw.ts"
import { getCustomEmojiCatalogQueryKey } from "./catalogue/customEmojiCatalogQuery.ts"
import { buildCustomEmojiPullUpSegments } from "./customEmojiPullUp.tsx"
import { CustomEmojiText } from "./CustomEmojiText.tsx"
import { parseCustomEmojiIcon } from "./parseCustomEmojiIcon.ts"
import { sliceRangeWithSearchHighlights } from "./sliceRangeWithSearchHighlights.ts"

function openWorkspace(): void {
  const { workspace } = aSession()
  const boat = { asset: "boat.svg", description: "A boat", tags: [], aliasOf: null }
  queryClient.setQueryData(procedureUtils.user.session.queryKey(), aSession())
  // The key needs the id of the session's workspace, because the catalogue is looked up by that
  // id.
  queryClient.setQueryData(getCustomEmojiCatalogQueryKey(workspace.id), { emojis: { boat } })
  onTestFinished(() => queryClient.clear())
}

it("shows the workspace's emojis in a title, and marks what was searched for", () => {
  openWorkspace()
  const title = "A :boat: of :nobody: at 10:30"
  const { element } = draw(<CustomEmojiText text={title} highlightQuery="of :no" />)
  expect(Array.from(element.querySelectorAll("img"), ({ alt }) => alt)).toEqual([":boat:"])
  // A picture adds nothing to `textContent`, so two spaces meet where the boat stands. `:nobody:`
  // is not in the catalogue and stays text.
  expect(element.textContent).toBe("A  of :nobody: at 10:30")
  expect(element.querySelector("b")?.textContent).toBe("of :no")
})

// The slice from 2 to 6 is "cdef". A range from 0 is cut to "cd", and one that ends at 2 marks
// nothing. Of the overlapping ranges the second adds only "e", and the last is cut at 6.
it.each([
  { ranges: [[0, 4]], expected: "[cd]|ef" },
  { ranges: [[0, 2]], expected: "cdef" },
  {
    ranges: [
      [3, 4],
      [3, 5],
      [5, 9]
    ],
    expected: "c|[d]|[e]|[f]"
  }
] as const)("marks $ranges in a slice", ({ ranges, expected }) => {
  const parts = sliceRangeWithSearchHighlights("abcdefgh", 2, 6, ranges)
  const marked = parts.map(({ isHighlighted, text }) => (isHighlighted ? `[${text}]` : text))
  expect(marked.join("|")).toBe(expected)
})

it("shows a text as it stands where nobody is signed in", () => {
  const { element } = draw(<CustomEmojiText text="A :boat:" />)
  expect(element.textContent).toBe("A :boat:")
})

it("splits an animated text into letters and whole emojis", () => {
  // The farmer consists of several code points but is one grapheme, so it takes one index. No
  // catalogue is needed, since the last argument takes `:boat:` for an emoji.
  const segments = buildCustomEmojiPullUpSegments("👩‍🌾 :boat:", undefined, true)
  expect(segments?.map(({ key, isAtomic }) => [key, isAtomic])).toEqual([
    ["char-👩‍🌾-at-index-0", undefined],
    ["char- -at-index-1", undefined],
    ["emoji-boat-at-index-2", true]
  ])
  expect(buildCustomEmojiPullUpSegments(":boat:", {})).toBeUndefined()
})

// An icon needs at least two characters between its colons, so `:ab:` is the shortest that counts.
// A space is not allowed, and capitals come back small.
it.each([
  [":Our_Logo:", "our_logo"],
  [":a:", null],
  [":ab:", "ab"],
  [":a b:", null],
  ["🌊", null]
])("reads the icon %s as %s", (icon, shortcode) => {
  expect(parseCustomEmojiIcon(icon)).toBe(shortcode)
})
