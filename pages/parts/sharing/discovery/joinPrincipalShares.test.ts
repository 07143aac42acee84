/*
 * Checks how `joinPrincipalShares` settles each field: the share comes first, then the principal,
 * then a default. The table covers each of these levels through `join`, and the last test covers a
 * principal that is still unknown.
 */
import { expect, it } from "vitest"
import { joinPrincipalShares } from "./joinPrincipalShares.ts"

/**
 * Joins a single share with its principal while "nora" is the current user. The default id is
 * therefore somebody else, and passing "nora" makes it one's own share.
 */
const join = (share = {}, principal = {}, id = "idris") => {
  const subject = { type: "user", id } as const
  const known = { id, kind: "user", name: "Somebody", ...principal } as const
  const [row] = joinPrincipalShares([{ subject, ...share }], [known], "nora")
  return { relation: row?.relation, isReadOnly: row?.isReadOnly, isOwner: row?.isOwner }
}

// In the first case `readOnly: false` on one's own share must hold: false is an answer, and only a
// missing value falls through to the next level.
it.each([
  {
    when: "the share says all",
    row: join(
      { relation: "editor", readOnly: false, isOwner: true },
      { relation: "reader" },
      "nora"
    ),
    is: { relation: "editor", isReadOnly: false, isOwner: true }
  },
  {
    when: "only the person says it",
    row: join({}, { relation: "reader", readOnly: true, isOwner: true }),
    is: { relation: "reader", isReadOnly: true, isOwner: true }
  },
  {
    when: "nobody says it of one's own",
    row: join({ relation: "reader" }, {}, "nora"),
    is: { relation: "reader", isReadOnly: true, isOwner: false }
  },
  {
    when: "nobody says it of another",
    row: join({ relation: "reader" }),
    is: { relation: "reader", isReadOnly: false, isOwner: false }
  }
])("knows what can be changed when $when", ({ row, is }) => expect(row).toEqual(is))

it("leaves out whom it does not know yet", () => {
  const shares = [{ subject: { type: "group", id: "crew" } }] as const
  expect(joinPrincipalShares(shares, [undefined], "nora")).toEqual([])
})
