import { z } from "zod"
import {
  markDefaultToZeroValue,
  markUnrecognized,
  startCountingDefaultToZeroValue,
  startCountingUnrecognized
} from "./allowances.ts"

interface Candidate<Value> {
  readonly value: Value
  readonly unrecognized: number
  readonly zeros: number
}

/**
 * Takes the option that needs the fewest allowances. A value of another form tells more against an option
 * than an absent one; among equals the first option wins.
 */
export const smartUnion = <Options extends readonly [z.ZodType, ...z.ZodType[]]>(
  options: Options
) =>
  z
    .unknown()
    .optional()
    .transform((input, context): z.output<Options[number]> => {
      const errors: z.core.$ZodIssue[][] = []
      let best: Candidate<z.output<Options[number]>> | null = null
      for (const option of options) {
        const candidate = decode(option as Options[number], input, errors)
        if (candidate && (!best || compare(candidate, best) < 0)) best = candidate
      }
      if (!best) {
        context.issues.push({ code: "invalid_union", input, errors })
        return z.NEVER
      }
      return passOn(best)
    })

const compare = (one: Candidate<unknown>, other: Candidate<unknown>): number =>
  one.unrecognized - other.unrecognized || one.zeros - other.zeros

function decode<Option extends z.ZodType>(
  option: Option,
  input: unknown,
  errors: z.core.$ZodIssue[][]
): Candidate<z.output<Option>> | null {
  const unrecognized = startCountingUnrecognized()
  const zeros = startCountingDefaultToZeroValue()
  let result: z.ZodSafeParseResult<z.output<Option>> | null = null
  let counts = { unrecognized: 0, zeros: 0 }
  try {
    result = option.safeParse(input)
  } finally {
    counts = { unrecognized: unrecognized.end(0), zeros: zeros.end(0) }
  }
  if (result.success) return { value: result.data, ...counts }
  errors.push(result.error.issues)
  return null
}

/** What the chosen option needed counts for whoever chooses among options that hold this one. */
function passOn<Value>({ value, unrecognized, zeros }: Candidate<Value>): Value {
  for (let count = 0; count < unrecognized; count++) markUnrecognized(value)
  for (let count = 0; count < zeros; count++) markDefaultToZeroValue(value)
  return value
}
