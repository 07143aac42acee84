/*
 * Walks a JSON schema from the root down and reports the first keyword whose value has the wrong
 * shape. A table holds one test per known keyword; three sets say which keywords contain further
 * schemas, and in what form. A value is tested before the walk goes into it, and the first problem
 * found ends the search.
 */
import { isRecord } from "./JsonSchema.ts"

/** What is wrong with a schema itself, or null. The validator would ignore it or break later. */
export function findSchemaProblem(schema: unknown, place = "#"): string | null {
  if (typeof schema === "boolean") return null
  if (!isRecord(schema)) return `${place} is no schema`
  for (const [keyword, value] of Object.entries(schema)) {
    // Unknown keywords pass. `hasOwn` matters because a schema may use a name such as
    // `constructor`, which a plain lookup would find on the prototype.
    const isFit = Object.hasOwn(fits, keyword) ? fits[keyword]! : isAnything
    if (!isFit(value)) return `${place}/${keyword} is not valid`
    for (const [name, part] of partsOf(keyword, value)) {
      // The place grows with the depth: `{ properties: { age: { minimum: "3" } } }` gives
      // `#/properties/age/minimum is not valid`.
      const problem = findSchemaProblem(part, `${place}/${keyword}${name}`)
      if (problem) return problem
    }
  }
  return null
}

/** The schemas within a keyword, by their place. */
function partsOf(keyword: string, value: unknown): readonly (readonly [string, unknown])[] {
  // `items` is in two of the sets: a single schema is taken here, a list falls through to the next
  // test.
  if (holdsOne.has(keyword) && !Array.isArray(value)) return [["", value]]
  if (holdsList.has(keyword) && Array.isArray(value)) {
    return value.map((part, index) => [`/${index}`, part])
  }
  if (!holdsNamed.has(keyword) || !isRecord(value)) return []
  return Object.entries(value).map(([name, part]) => [`/${name}`, part])
}

const holdsOne = new Set([
  "additionalItems",
  "additionalProperties",
  "contains",
  "else",
  "if",
  "items",
  "not",
  "propertyNames",
  "then",
  "unevaluatedItems",
  "unevaluatedProperties"
])
const holdsList = new Set(["items", "prefixItems", "allOf", "anyOf", "oneOf"])
const holdsNamed = new Set([
  "$defs",
  "definitions",
  "properties",
  "patternProperties",
  "dependentSchemas"
])

const types = new Set(["array", "boolean", "integer", "null", "number", "object", "string"])
const isAnything = () => true
const isText = (value: unknown) => typeof value === "string"
const isNumber = (value: unknown) => typeof value === "number"
const isCount = (value: unknown) => Number.isInteger(value) && Number(value) >= 0
const isListOfTexts = (value: unknown) => Array.isArray(value) && value.every(isText)
const isType = (value: unknown) => types.has(value as string)

const fits: Readonly<Record<string, (value: unknown) => boolean>> = {
  type: (value) => (Array.isArray(value) ? value.every(isType) : isType(value)),
  enum: Array.isArray,
  required: isListOfTexts,
  properties: isRecord,
  // The names are the patterns; the schemas under them are left to the walk.
  patternProperties: (value) => isRecord(value) && Object.keys(value).every(isPattern),
  $defs: isRecord,
  definitions: isRecord,
  dependentSchemas: isRecord,
  dependentRequired: (value) => isRecord(value) && Object.values(value).every(isListOfTexts),
  prefixItems: Array.isArray,
  allOf: Array.isArray,
  anyOf: Array.isArray,
  oneOf: Array.isArray,
  $ref: isText,
  format: isText,
  pattern: isPattern,
  minimum: isNumber,
  maximum: isNumber,
  exclusiveMinimum: isNumber,
  exclusiveMaximum: isNumber,
  multipleOf: (value) => isNumber(value) && value > 0,
  minLength: isCount,
  maxLength: isCount,
  minItems: isCount,
  maxItems: isCount,
  minProperties: isCount,
  maxProperties: isCount,
  minContains: isCount,
  maxContains: isCount
}

/** As the validator reads it. */
function isPattern(value: unknown): boolean {
  try {
    // The constructor throws on a bad pattern, which the catch turns into false. The `u` flag is
    // stricter than none: `\-` outside a character class is refused.
    return isText(value) && Boolean(new RegExp(value, "u"))
  } catch {
    return false
  }
}
