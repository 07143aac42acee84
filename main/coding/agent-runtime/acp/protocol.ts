import { isRecord } from "#shared/helpers/values/isRecord.ts"

/** What a message of the protocol carries beside its own fields. */
export type Meta = Readonly<Record<string, unknown>> | null | undefined
export interface WithMeta {
  readonly _meta?: Meta
}

/** Success with a value, or a failure that the caller shows. */
export type Outcome<Value, Failure> =
  | { readonly ok: true; readonly value: Value }
  | { readonly ok: false; readonly error: Failure }

export const textOrNone = (value: unknown): string | undefined =>
  typeof value === "string" && value !== "" ? value : undefined

/** Words of a content block. None for pictures, links and the like. */
export const textOfBlock = (block: unknown): string | undefined =>
  isRecord(block) && block["type"] === "text" && typeof block["text"] === "string"
    ? block["text"]
    : undefined
