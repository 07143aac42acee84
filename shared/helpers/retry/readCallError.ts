import { TRPCClientError } from "@trpc/client"
import { isContainer } from "../state-patch/pointer.ts"

type Fields = Readonly<Record<string, unknown>>

/** What a failed call to the service may carry. Each part is empty where the error lacks it. */
export interface CallError {
  /** What the service says of its error. */
  readonly data: Fields
  readonly response: Fields
  readonly shape: Fields
}

export function readCallError(error: unknown): CallError {
  const { data, meta, shape } = error instanceof TRPCClientError ? error : {}
  return { data: toFields(data), response: toFields(meta?.["response"]), shape: toFields(shape) }
}

function toFields(value: unknown): Fields {
  return isContainer(value) ? (value as Fields) : {}
}
