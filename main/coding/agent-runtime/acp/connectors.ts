/*
 * Reads an agent's list of connectors; absent or null tools become an empty list, an absent error
 * null, and further fields of a connector are kept.
 */
import { z } from "zod"

const CONNECTORS_LIST_RESPONSE_SCHEMA = z.object({
  connectors: z.array(
    z.looseObject({
      name: z.string(),
      tools: z
        .array(z.unknown())
        .nullish()
        .transform((tools) => tools ?? []),
      error: z.string().nullable().default(null)
    })
  ),
  error: z.string().nullable().default(null)
})

/** Throws when the answer is no list of connectors. */
export const connectorListFromAcp = (answer: unknown) =>
  CONNECTORS_LIST_RESPONSE_SCHEMA.parse(answer)
