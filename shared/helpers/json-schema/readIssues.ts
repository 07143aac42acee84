import type { OutputUnit, Schema } from "@cfworker/json-schema"
import { findAuthoredMessage } from "./findAuthoredMessage.ts"
import { readRoute, splitPointer } from "./readRoute.ts"
import type { SchemaIssue } from "./SchemaIssue.ts"

/**
 * The validator names each rule around a fault before the fault itself: "properties", then "minLength".
 * Only the innermost says what to do.
 */
export function readIssues(
  units: readonly OutputUnit[],
  schema: Schema,
  lookup: Readonly<Record<string, Schema | boolean>>
): readonly SchemaIssue[] {
  return findFaults(units).map(({ unit, location }) => {
    const route = readRoute(schema, location, lookup)
    const missing =
      unit.keyword === "required" ? unit.error.slice(MISSING.length, -'".'.length) : undefined
    const authored = findAuthoredMessage(route, missing)
    return {
      path: splitPointer(unit.instanceLocation),
      keyword: unit.keyword,
      expected: route.at(-1)?.schema[unit.keyword],
      missing,
      message: authored ?? unit.error,
      isAuthored: authored !== undefined
    }
  })
}

/** How the validator begins the sentence that ends with the missing name. */
const MISSING = 'Instance does not have required property "'

interface Fault {
  readonly unit: OutputUnit
  /** The way through the schema to the broken rule. */
  readonly location: string
}

function findFaults(units: readonly OutputUnit[]): readonly Fault[] {
  const faults: Fault[] = []
  for (let index = 0; index < units.length;) {
    const unit = units[index]!
    const end = findEnd(units, index)
    const inner = units.slice(index + 1, end)
    index = end
    const self: Fault = { unit, location: unit.keywordLocation }
    if (unit.keyword === "anyOf" || unit.keyword === "oneOf") {
      faults.push(...(findMeantAlternative(unit, inner) ?? [self]))
    } else if (inner.length === 0 || speaksForItself.has(unit.keyword)) {
      // What follows a condition tells its faults beside it.
      if (unit.keyword !== "if") faults.push(self)
    } else {
      for (const fault of findFaults(inner)) {
        // A schema that is just `false` does not know its own place.
        faults.push(
          fault.unit.keyword === "false" ? { ...fault, location: unit.keywordLocation } : fault
        )
      }
    }
  }
  return faults
}

const speaksForItself = new Set(["contains", "not", "propertyNames"])

/** Behind the last unit that belongs to the one at `start`. */
function findEnd(units: readonly OutputUnit[], start: number): number {
  const prefix = `${units[start]!.keywordLocation}/`
  let end = start + 1
  while (
    end < units.length &&
    (units[end]!.keyword === "false" || units[end]!.keywordLocation.startsWith(prefix))
  ) {
    end++
  }
  return end
}

/** Somebody who writes too short a text where a text or nothing may stand meant the text. */
function findMeantAlternative(
  { keyword, keywordLocation, instanceLocation, error }: OutputUnit,
  inner: readonly OutputUnit[]
): readonly Fault[] | undefined {
  // Too many alternatives fit: nothing is wrong with any of them.
  if (keyword === "oneOf" && !error.endsWith("(0 matches).")) return undefined
  const alternatives = Map.groupBy(
    inner,
    (unit) => unit.keywordLocation.slice(keywordLocation.length + 1).split("/", 1)[0]
  )
  const meant = [...alternatives.values()].find(
    (units) =>
      !units.some(
        (unit) => unit.instanceLocation === instanceLocation && tellsKind.has(unit.keyword)
      )
  )
  return meant && findFaults(meant)
}

const tellsKind = new Set(["type", "const", "enum", "false"])
