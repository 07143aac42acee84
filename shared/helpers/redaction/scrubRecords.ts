import { flagValueName } from "./redactCommandFlags.ts"
import { scrubText } from "./scrubText.ts"
import { isSecretKey } from "./secretNames.ts"
import { isSecretValue, REDACTED } from "./secretValues.ts"

export type JsonValue =
  | string
  | number
  | boolean
  | null
  | readonly JsonValue[]
  | { readonly [key: string]: JsonValue }

/** A copy of a JSON value without its secrets, for the diagnostic export. */
export function scrubDiagnosticValue(value: JsonValue): JsonValue {
  return scrubUnder("", value)
}

/** The name of a telemetry record, as the crash reporter may see it. */
export function scrubSentryText(text: string): string {
  return scrubText(text)
}

/** The attributes of a telemetry record. Numbers are measurements and stay. */
export function scrubAttributes(
  attributes: Readonly<Record<string, string | number>>
): Record<string, string | number> {
  return Object.fromEntries(
    Object.entries(attributes).map(([name, value]) => [
      name,
      typeof value === "number" ? value : scrubNamed(name, value)
    ])
  )
}

/** `secretName` is the nearest secret name that the value stands under, or empty. */
function scrubUnder(secretName: string, value: JsonValue): JsonValue {
  if (typeof value === "string") return scrubNamed(secretName, value)
  if (typeof value === "number") {
    return secretName && isSecretValue(secretName, String(value)) ? REDACTED : value
  }
  if (typeof value === "boolean" || value === null) return value
  const nameOf = (name: JsonValue | undefined) =>
    typeof name === "string" && isSecretKey(name) ? name : secretName
  if (isList(value)) {
    return value.map((item, index) => scrubUnder(nameOf(flagValueName(value, index)), item))
  }
  return Object.fromEntries(
    Object.entries(value).map(([key, member]) => [
      scrubText(key),
      // {"name": "API_KEY", "value": "abc"}
      scrubUnder(nameOf(key === "value" ? (value["name"] ?? value["key"]) : key), member)
    ])
  )
}

function scrubNamed(name: string, value: string): string {
  return isSecretKey(name) && isSecretValue(name, value) ? REDACTED : scrubText(value)
}

function isList(value: object): value is readonly JsonValue[] {
  return Array.isArray(value)
}
