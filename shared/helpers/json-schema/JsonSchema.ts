/** Describes a value. It comes from outside: read its fields one by one. */
export type JsonSchema = Readonly<Record<string, unknown>>

export { isRecord } from "../values/isRecord.ts"
