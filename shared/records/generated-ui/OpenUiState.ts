import { z } from "zod"

/** With "$" a variable of the program, without it a field. */
export const OpenUiVariableNameSchema = z.string().regex(/^\$?[A-Za-z_]\w{0,63}$/)

const plainValueSchema = z.union([z.string().max(4000), z.number(), z.boolean(), z.null()])

export const OpenUiStateValueSchema = z.union([
  plainValueSchema,
  z.array(plainValueSchema).max(200)
])

export type OpenUiValues = Readonly<Record<string, z.infer<typeof OpenUiStateValueSchema>>>

/** What somebody has entered in one interface of an answer, as the next message carries it. */
export const enteredValuesSchema = z.object({
  messageId: z.string(),
  messageVersion: z.int(),
  values: z.record(OpenUiVariableNameSchema, OpenUiStateValueSchema)
})

export type EnteredValues = z.infer<typeof enteredValuesSchema>
