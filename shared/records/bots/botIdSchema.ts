/*
 * Lets Zod schemas accept a string only where `isBotId` does.
 */
import { z } from "zod"
import { isBotId } from "./botIds.ts"

export const botIdSchema = z.string().refine(isBotId)
