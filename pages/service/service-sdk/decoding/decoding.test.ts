/*
 * Checks the lax values, the counters of allowances and the smart union together, since the union
 * chooses by what the counters say. `decode` opens a scope on both counters, parses, and gives the
 * value beside the two counts.
 */
import { expect, it } from "vitest"
import { z } from "zod"
import {
  markUnrecognized,
  startCountingDefaultToZeroValue,
  startCountingUnrecognized
} from "./allowances.ts"
import { boolean, date, defaultToZeroValueSchema } from "./laxValues.ts"
import { smartUnion } from "./smartUnion.ts"

function decode(schema: z.ZodType, input: unknown) {
  const unrecognized = startCountingUnrecognized()
  const zeros = startCountingDefaultToZeroValue()
  const { success, data } = schema.safeParse(input)
  // The counts are unrecognized forms first, then zeros. Both scopes have to be closed after a
  // refusal too, or the counters would never return to zero for the next case.
  return { value: success ? data : "refused", allowances: [unrecognized.end(), zeros.end()] }
}

const flags = z.object({ isOn: boolean })
const noon = "2026-05-04T12:00:00Z"

it.each<{ schema: z.ZodType; input: unknown; value: unknown; allowances?: readonly number[] }>([
  { schema: boolean, input: true, value: true },
  { schema: boolean, input: "TRUE", value: true, allowances: [1, 0] },
  { schema: boolean, input: "yes", value: "refused" },
  { schema: boolean, input: 1, value: "refused" },
  { schema: flags, input: {}, value: { isOn: false }, allowances: [0, 1] },
  { schema: flags, input: { isOn: null }, value: { isOn: false }, allowances: [0, 1] },
  { schema: date, input: noon, value: new Date(noon) },
  { schema: date, input: "soon", value: "refused" },
  { schema: date, input: 5, value: new Date(5), allowances: [1, 0] },
  { schema: date, input: 9e15, value: "refused" },
  { schema: date, input: undefined, value: new Date(0), allowances: [0, 1] },
  { schema: defaultToZeroValueSchema(""), input: "a", value: "refused" }
])("decodes $input as $value", ({ schema, input, value, allowances = [0, 0] }) => {
  // 9e15 is refused because a Date reaches no further than 8.64e15 milliseconds, while 5 is a
  // valid moment in an unexpected form and counts as one.
  expect(decode(schema, input)).toEqual({ value, allowances })
})

it("says which form it wanted", () => {
  // The middle entry is the branch for texts: it took "yes" as a string, but reports that a
  // boolean was expected.
  expect(boolean.safeParse("yes").error?.issues).toMatchObject([
    { code: "invalid_union", errors: [{}, [{ code: "invalid_type", expected: "boolean" }], {}] }
  ])
})

it("passes on only what the inner scope wants counted, and ends at zero", () => {
  const outer = startCountingUnrecognized()
  markUnrecognized(1)
  const inner = startCountingUnrecognized()
  markUnrecognized(1)
  markUnrecognized(1)
  // The inner scope made two allowances and passes on one, so the outer has 1 + 1 = 2. The 7 is
  // dropped, as closing the last scope sets the counter to zero.
  expect([inner.end(1), outer.end(7)]).toEqual([2, 2])
  expect(startCountingUnrecognized().end()).toBe(0)
})

it("chooses the shape that fits best, also when shapes hold shapes", () => {
  const switches = z.object({ a: boolean, b: boolean })
  const shapes = smartUnion([
    switches.transform(() => "switches"),
    z.object({ a: z.string(), b: boolean }).transform(() => "text and switch"),
    z.object({ a: smartUnion([boolean, date]) }).transform(() => "one")
  ])
  // "one" needs no allowance either, since it ignores `b`; the first option wins the tie.
  expect(decode(shapes, { a: true, b: false })).toEqual({ value: "switches", allowances: [0, 0] })
  // "switches" would need two allowances. The other two need one each, and the earlier of them
  // wins.
  expect(decode(shapes, { a: "true", b: "true" })).toEqual({
    value: "text and switch",
    allowances: [1, 0]
  })
  expect(decode(shapes, { a: 5 })).toEqual({ value: "one", allowances: [1, 0] })
  expect(decode(shapes, [])).toMatchObject({ value: "refused" })
})
