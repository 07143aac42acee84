/*
 * Checks reading and writing of the shown columns against the real `localStorage`, with the key
 * written out, so a changed key fails here too.
 */
import { expect, it } from "vitest"
import { loadVisibilityState, persistVisibilityState } from "./columnVisibility.ts"

const columns = [{ id: "name", enableHiding: false }, { id: "email" }, { accessorKey: "role" }]
const initial = { role: false }

// Text that cannot be parsed and a stored `null` both give the initial visibility. "[]" parses to
// an object without entries, so it counts as saved, and `role` is shown although `initial` hides
// it.
it.each([
  { stored: null, visibility: initial },
  { stored: "oops", visibility: initial },
  { stored: "null", visibility: initial },
  { stored: "[]", visibility: { name: true, email: true, role: true } },
  {
    stored: '{"name":false,"email":false,"gone":true}',
    visibility: { name: true, email: false, role: true }
  }
])("reads $stored", ({ stored, visibility }) => {
  localStorage.clear()
  if (stored !== null) localStorage.setItem("o1-members-column-visibility", stored)
  expect(loadVisibilityState("o1", "members", columns, initial)).toEqual(visibility)
})

it("stores what belongs to the columns", () => {
  persistVisibilityState("o1", "members", { email: false, gone: true }, columns)
  expect(localStorage.getItem("o1-members-column-visibility")).toBe('{"email":false}')
})
