/*
 * Decodes booleans and dates from more forms than the expected one and marks each such allowance,
 * so that `smartUnion` can prefer a stricter fit. Absent and null inputs become false or the date
 * at zero.
 */
import { z } from "zod"
import { markDefaultToZeroValue, markUnrecognized } from "./allowances.ts"

/** Takes an absent or null input alone. */
export const defaultToZeroValueSchema = <Value>(zero: Value) =>
  z
    .unknown()
    .optional()
    .transform((input, context): Value => {
      if (input === undefined || input === null) return markDefaultToZeroValue(zero)
      return refuse(context, input, "undefined", "unknown")
    })

export const boolean = z.union([
  z.boolean(),
  z.string().transform((text, context): boolean => {
    const word = text.toLowerCase()
    // "TRUE" gives true and counts as one allowance; "yes" is refused.
    if (word === "true" || word === "false") return markUnrecognized(word === "true")
    return refuse(context, text, "boolean", "string")
  }),
  defaultToZeroValueSchema(false)
])

export const date = z.union([
  z
    .union([z.string(), defaultToZeroValueSchema(0)])
    .transform((input) => new Date(input))
    .pipe(z.date()),
  z.number().transform((milliseconds, context): Date => {
    const date = new Date(milliseconds)
    // An invalid Date is still a Date object, so its time has to be checked before it is marked.
    if (Number.isNaN(date.getTime())) return refuse(context, milliseconds, "date", "number")
    return markUnrecognized(date)
  })
])

function refuse(
  context: z.core.$RefinementCtx,
  input: unknown,
  expected: z.core.$ZodInvalidTypeExpected,
  received: string
): never {
  context.issues.push({ code: "invalid_type", input, expected, received })
  return z.NEVER
}
