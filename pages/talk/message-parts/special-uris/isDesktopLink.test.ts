/*
 * Sorts sample addresses into three groups: those left to the page, those that always go to the
 * desktop, and paths from the root, which go there only where files can be opened.
 */
import { expect, it } from "vitest"
import { isDesktopLink } from "./isDesktopLink.ts"

it.each([
  { url: "https://dairy.example/a:b", is: "the page's" },
  { url: "mailto:ada@dairy.example", is: "the page's" },
  { url: "//dairy.example/a", is: "the page's" },
  { url: "#prices", is: "the page's" },
  { url: "", is: "the page's" },
  { url: "javascript:alert(1)", is: "the page's" },
  { url: "generated-image://1", is: "the page's" },
  { url: "/libraries/milk", is: "a file where files can be opened" },
  { url: "src/milk.ts:12", is: "the desktop's" },
  { url: "~/milk.md", is: "the desktop's" },
  { url: "C:/milk.md", is: "the desktop's" },
  { url: "file:///milk.md", is: "the desktop's" },
  { url: "linear://issue/1", is: "the desktop's" }
])("$url is $is", ({ url, is }) => {
  // Each address is asked twice, first with files that can be opened and then without.
  const found = [true, false].map((canOpenFiles) => isDesktopLink(url, canOpenFiles))
  // The group gives the expected pair: [false, false] for the page, [true, true] for the desktop,
  // and [true, false] for "/libraries/milk".
  expect(found).toEqual([is !== "the page's", is === "the desktop's"])
})
