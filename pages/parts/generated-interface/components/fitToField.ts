import type { z } from "zod"
import { readColumn } from "#engines/numbers/index.ts"
import { apply, escapeKey, getAtPath } from "#shared/helpers/state-patch/index.ts"

/**
 * A value that a model wrote as its field needs it, or nothing. Models write numbers as texts, "−5 °C", texts as
 * numbers, and one thing where a list belongs. Numbers of a list are read together: "1.234 €" and "980,50 €".
 * One that nobody can read stays as NaN: the others keep their places, and whoever draws them says that one is
 * missing.
 */
export function fitToField(field: z.ZodType, value: unknown, locale: string): unknown {
  const problems = findProblems(field, value)
  if (problems.length === 0) return value
  const numbers = readNumbers(problems, locale)
  const changes = problems.map((problem) => {
    const { path, given } = problem
    const op = given === undefined ? "add" : "replace"
    const value = isNumberWanted(problem) ? numbers.get(path) : convert(problem)
    return { op, path, value } as const
  })
  const { value: changed } = apply<{ readonly value: unknown }>({ value }, changes)
  const isFit = findProblems(field, changed).every(
    ({ path, given }) => Number.isNaN(given) && path !== ROOT
  )
  return isFit ? changed : undefined
}

const ROOT = "/value"

interface Problem {
  readonly path: string
  /** The same for all values of a list. */
  readonly listPath: string
  readonly expected: string | undefined
  readonly given: unknown
}

function findProblems(field: z.ZodType, value: unknown): readonly Problem[] {
  const issues = field.safeParse(value).error?.issues ?? []
  return issues.map((issue) => {
    const path = ROOT + issue.path.map((key) => `/${escapeKey(String(key))}`).join("")
    const expected = issue.code === "invalid_type" ? issue.expected : undefined
    const listPath = JSON.stringify(issue.path.filter((key) => typeof key !== "number"))
    return { path, listPath, expected, given: getAtPath(path, { value }) }
  })
}

const isNumberWanted = ({ expected }: Problem): boolean => expected === "number"

function readNumbers(problems: readonly Problem[], locale: string): ReadonlyMap<string, number> {
  const lists = Map.groupBy(problems.filter(isNumberWanted), ({ listPath }) => listPath)
  const numbers = [...lists.values()].flatMap((list) => {
    const texts = list.map(({ given }) => (typeof given === "string" ? given : undefined))
    return readColumn(texts, locale).map(
      (number, index) => [list[index]!.path, number ?? Number.NaN] as const
    )
  })
  return new Map(numbers)
}

/** Where several types would do, it is a text. */
function convert({ given, expected = "string" }: Problem): unknown {
  if (given === null || given === undefined) return "–"
  // The key of a single series, for one.
  if (expected === "array") return [given]
  const isSimple = typeof given === "number" || typeof given === "boolean"
  return expected === "string" && isSimple ? String(given) : given
}
