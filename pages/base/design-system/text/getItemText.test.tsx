/*
 * Checks that nested markup is read down to its text, that zero counts as text, and that an item
 * without any gives undefined.
 */
import { Fragment } from "react"
import { expect, it } from "vitest"
import { getItemText } from "./getItemText.ts"

it.each([
  { item: ["a", null, 3, <b key="b">b</b>], text: "a3b" },
  { item: <Fragment>{[<i key="i">x</i>, false]}</Fragment>, text: "x" },
  { item: 0, text: "0" },
  { item: [], text: undefined },
  { item: true, text: undefined }
])("reads $text", ({ item, text }) => {
  expect(getItemText(item)).toBe(text)
})
