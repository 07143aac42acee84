import { isObject } from "#shared/records/tool-calls/index.ts"

/** Selects members of a value: one name, all of them, or those at any depth. */
interface Step {
  readonly name: string | null
  readonly isDeep: boolean
}

/** Found places, each as a bracket path: `$['rooms'][0]['name']`. */
export type JsonPathMatches = ReadonlyMap<string, unknown>

/**
 * Reads the JSONPath that names fields: `$.rooms[*].name`, `$['rooms'][0]`, `$..name`. Throws for others,
 * filters among them.
 */
export function evaluateJsonPath(jsonPath: string, value: unknown): JsonPathMatches {
  let matches: JsonPathMatches = new Map([["$", value]])
  for (const step of readSteps(jsonPath)) {
    const next = new Map<string, unknown>()
    for (const [path, found] of matches) select(found, path, step, next)
    matches = next
  }
  return matches
}

const STEP =
  /(\.\.)?(?:(?<=\.\.)|\.|(?=\[))(?:([^\s.[\]'"*]+)|(\*)|\[(?:(\*)|(\d+)|'((?:[^'\\]|\\.)*)'|"((?:[^"\\]|\\.)*)")\])/y

function readSteps(jsonPath: string): readonly Step[] {
  const text = jsonPath.trim()
  const steps: Step[] = []
  let index = 1
  while (text.startsWith("$") && index < text.length) {
    STEP.lastIndex = index
    const match = STEP.exec(text)
    if (!match) break
    index = STEP.lastIndex
    const [, deep, plain, star, starInside, place, single, double] = match
    const quoted = (single ?? double)?.replaceAll(/\\(.)/g, "$1")
    steps.push({
      name: star || starInside ? null : (plain ?? place ?? quoted ?? ""),
      isDeep: deep !== undefined
    })
  }
  if (index !== text.length) throw new Error(`Can't read the JSONPath ${jsonPath}`)
  return steps
}

function select(value: unknown, path: string, step: Step, into: Map<string, unknown>): void {
  if (!isObject(value)) return
  for (const [name, member] of Object.entries(value)) {
    const place = Array.isArray(value) ? name : `'${name.replaceAll(/['\\]/g, "\\$&")}'`
    const memberPath = `${path}[${place}]`
    if (step.name === null || step.name === name) into.set(memberPath, member)
    if (step.isDeep) select(member, memberPath, step, into)
  }
}
