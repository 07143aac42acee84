import { z } from "zod"

/** Text that is no JSON fails like any other that the schema doesn't know. */
export const safeJSONParse = <Schema extends z.ZodType>(text: string, schema: Schema) =>
  z
    .string()
    .transform((json, context): unknown => {
      try {
        return JSON.parse(json)
      } catch {
        context.addIssue("Failed to parse JSON")
        return z.NEVER
      }
    })
    .pipe(schema)
    .safeParse(text)
