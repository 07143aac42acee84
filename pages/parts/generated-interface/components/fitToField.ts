import type { z } from "zod"
import { readNumber } from "#engines/numbers/index.ts"
import { apply, escapeKey, getAtPath } from "#shared/helpers/state-patch/index.ts"

/**
 * A value that a model wrote as its field needs it, or nothing. Models write numbers as texts, "−5 °C", and texts
 * as numbers. In a list, a number that nobody can read stays as NaN: the others keep their places, and whoever
 * draws them says that one is missing.
 */
export function fitToField(field: z.ZodType, value: unknown): unknown {
  const problems = findProblems(field, value)
  if (problems.length === 0) return value
  const changes = problems.map(({ path, expected, given }) => {
    const op = given === undefined ? "add" : "replace"
    return { op, path, value: convert(given, expected) } as const
  })
  const { value: changed } = apply<{ readonly value: unknown }>({ value }, changes)
  const isFit = findProblems(field, changed).every(
    ({ path, given }) => Number.isNaN(given) && path !== ROOT
  )
  return isFit ? changed : undefined
}

const ROOT = "/value"

function findProblems(field: z.ZodType, value: unknown) {
  const issues = field.safeParse(value).error?.issues ?? []
  return issues.map((issue) => {
    const path = ROOT + issue.path.map((key) => `/${escapeKey(String(key))}`).join("")
    const expected = issue.code === "invalid_type" ? issue.expected : undefined
    return { path, expected, given: getAtPath(path, { value }) }
  })
}

/** Where several types would do, it is a text. */
function convert(given: unknown, expected: string = "string"): unknown {
  if (expected === "number") {
    return (typeof given === "string" ? readNumber(given)?.value : undefined) ?? Number.NaN
  }
  if (given === null || given === undefined) return "–"
  const isSimple = typeof given === "number" || typeof given === "boolean"
  return expected === "string" && isSimple ? String(given) : given
}
