/*
 * Checks that separators at the ends or in a row are dropped, also when a fragment brings them.
 */
import { createElement, Fragment } from "react"
import { expect, it } from "vitest"
import { BubbleMenuSeparator, processChildren } from "./processChildren.ts"

it("keeps separators only between items", () => {
  const separator = createElement(BubbleMenuSeparator)
  const more = createElement(Fragment, null, separator, separator, "two", separator)
  // Flattened: separator, "one", two separators, "two", separator.
  const entries = processChildren([separator, "one", null, false, more])
  expect(entries.map(({ type }) => type)).toEqual(["item", "separator", "item"])
})
