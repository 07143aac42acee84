/*
 * Declares the two calls for a bot's instructions: a read gives the text along with its stored
 * version, a save takes a text and a `base`.
 */
import { z } from "zod"
import { StoredVersionSchema, TextSaveSchema } from "../../records/bots/documentBodies.ts"
import { maxCharacters } from "../../records/bots/texts.ts"
import { mutation, query } from "../route.ts"

/**
 * Both the check and its message use it, so a changed limit shows in both; the message prints it
 * as 50000.
 */
const MAX_INSTRUCTIONS_LENGTH = 50_000

const ofBot = { botId: z.string() }

/** What a bot goes by in all that it does. */
export const instructionRoutes = {
  read: query(z.object(ofBot), StoredVersionSchema.extend({ text: z.string() })),
  save: mutation(
    z.object({
      ...ofBot,
      text: maxCharacters(
        MAX_INSTRUCTIONS_LENGTH,
        (count) => `${count} of ${MAX_INSTRUCTIONS_LENGTH} characters`
      ),
      base: z.string()
    }),
    TextSaveSchema
  )
}
