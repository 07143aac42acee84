import { z } from "zod"

/** One procedure of a contract: whoever serves it, its clients are the same. */
export interface ServiceRoute<
  Kind extends "query" | "mutation" | "subscription" = "query" | "mutation" | "subscription",
  Input extends z.ZodType = z.ZodType,
  Output extends z.ZodType = z.ZodType
> {
  readonly kind: Kind
  readonly input: Input
  /** Of a subscription: what each event carries. */
  readonly output: Output
}

const route =
  <const Kind extends ServiceRoute["kind"]>(kind: Kind) =>
  <Input extends z.ZodType, Output extends z.ZodType>(
    input: Input,
    output: Output
  ): ServiceRoute<Kind, Input, Output> => ({ kind, input, output })

export const query = route("query")
export const mutation = route("mutation")
export const subscription = route("subscription")

/** A query whose answer comes page by page, until there is no next cursor. */
export const pagedQuery = <Input extends z.ZodRawShape, Output extends z.ZodRawShape>(
  input: Input,
  output: Output
) =>
  query(
    z.object({
      ...input,
      limit: z.number().int().positive().optional(),
      cursor: z.string().nullish()
    }),
    z.object({ ...output, nextCursor: z.string().nullable() })
  )

/** For a route that is told nothing, or answers nothing. */
export const nothing = z.void()

/** A subscription goes on after the event that its page has seen last. */
export const resumable = { lastEventId: z.string().nullish() }

/** What our own programs make and check where they make it. */
export const made = <Value>() => z.custom<Value>()
