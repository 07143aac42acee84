/*
 * Checks the walk of findFocusableElement in a real browser page, with a bounded list, a group
 * nested in it and a button outside.
 */
import { expect, it } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../../../../base/design-system/gallery/mount.tsx"
import { findFocusableElement, navigationBoundary } from "./findFocusableElement.ts"

const get = (name: string) => page.getByRole("button", { name, exact: true }).element()

function find(name: string, lookup: "forward" | "backward", bounded = true): string | null {
  const found = findFocusableElement(get(name), { lookup, bounded })
  // The label comes first because "first" holds a button of its own, and its text content would
  // read "more".
  return found?.ariaLabel ?? found?.textContent ?? null
}

it("walks through a list, and leaves it only where it may", async () => {
  await mount(
    <>
      <div {...navigationBoundary}>
        <button>search</button>
        <p>Nothing to press</p>
        <div>
          <div role="button" tabIndex={0} aria-label="first">
            <button>more</button>
          </div>
          <button disabled>off</button>
          <button>second</button>
        </div>
        <button>last</button>
      </div>
      <button>outside</button>
    </>
  )
  // From "second" there is no next sibling, so the walk climbs to the group and takes its first
  // stop, "first". From "last" the parent is the boundary: bounded, that ends in null; unbounded,
  // the search starts again at the top of that parent and finds "search", not "outside".
  expect({
    down: find("search", "forward"),
    "past its own button and what is off": find("first", "forward"),
    "round in its own group": find("second", "forward"),
    "up out of the group": find("first", "backward"),
    "at the end": find("last", "forward"),
    "at the end, unbounded": find("last", "forward", false)
  }).toEqual({
    down: "first",
    "past its own button and what is off": "second",
    "round in its own group": "first",
    "up out of the group": "search",
    "at the end": null,
    "at the end, unbounded": "search"
  })
})
