/*
 * Checks which ids the rows keep when texts change, come, go or swap places.
 */
import { expect, it } from "vitest"
import { keepRowIds } from "./keepRowIds.ts"

/**
 * The ids are 0, 1 and 2. Blade stands twice to show that equal texts hand out their ids in order.
 */
const rows = ["Rotor", "Blade", "Blade"].map((text, id) => ({ id, text }))

it.each([
  { when: "a text changes", items: ["Tower", "Blade", "Blade"], ids: [0, 1, 2] },
  { when: "one comes before it", items: ["Hub", "Rotor", "Blade", "Blade"], ids: [3, 0, 1, 2] },
  { when: "one goes", items: ["Blade", "Blade"], ids: [1, 2] },
  { when: "they change places", items: ["Blade", "Rotor", "Hub"], ids: [1, 0, 2] }
])("rows stay with their texts when $when", ({ items, ids }) => {
  expect(keepRowIds(rows, items).map(({ id }) => id)).toEqual(ids)
})
