/*
 * Checks the spoken names of context tags as two tables, one for the copy button and one for the
 * link, where each row pairs a tag's props with the label expected.
 */
import { expect, it } from "vitest"
import {
  getHeaderContextTagClickableAriaLabel,
  getHeaderContextTagCopyAriaLabel
} from "./headerContextTagLabels.ts"

// The rows walk down the fallbacks: title and value joined, a number as text, `copyText` when both
// are blank, and a given label before all of these.
it.each([
  { tag: { title: "Project", value: "alpha", copyText: "abc" }, label: "Copy Project alpha" },
  { tag: { value: 3, copyText: "abc" }, label: "Copy 3" },
  { tag: { title: null, value: "", copyText: "abc" }, label: "Copy abc" },
  { tag: { value: "alpha", copyText: "abc", copyAriaLabel: "Copy the id" }, label: "Copy the id" }
])("names the button that copies a tag: $label", ({ tag, label }) => {
  expect(getHeaderContextTagCopyAriaLabel(tag)).toBe(label)
})

// A name is made up only when the target is `_blank` and there is visible text; a given label
// needs neither.
it.each([
  { tag: { title: "Project", target: "_blank" }, label: "Open Project in a new tab" },
  { tag: { title: "Project", target: "_self" }, label: undefined },
  { tag: { target: "_blank" }, label: undefined },
  { tag: { linkAriaLabel: "Its project" }, label: "Its project" }
])("names a tag that is a link: $label", ({ tag, label }) => {
  expect(getHeaderContextTagClickableAriaLabel(tag)).toBe(label)
})
