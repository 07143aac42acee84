/*
 * Checks both initials helpers against the same names, side by side.
 */
import { expect, it } from "vitest"
import { getInitials, getOrganizationInitials } from "./initials.ts"

// Three words tell them apart: a person skips the middle one, an organization the last.
it.each([
  ["Marit Solheim", "MS", "MS"],
  ["  anna maria  kowalska ", "AK", "AM"],
  ["Oska", "O", "O"],
  ["Élodie (Harbour Market) 2", "É2", "ÉH"],
  ["مريم سالم", "م\u200Cس", "م\u200Cس"],
  ["", "", ""]
])("%s: %s for a person, %s for an organization", (name, person, organization) => {
  expect([getInitials(name), getOrganizationInitials(name)]).toEqual([person, organization])
})
