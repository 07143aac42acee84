/*
 * Checks at runtime the ids of plugins and the names and kinds of their components.
 */
import { z } from "zod"
import { pluginComponentKinds } from "./pluginComponentKinds.ts"

export const pluginIdSchema = z.uuid()

/** As its file is named. */
export const pluginComponentNameSchema = z
  .string()
  .max(64)
  .regex(/^[a-z\d]+(?:[-_][a-z\d]+)*$/i)

export const pluginComponentKindSchema = z.enum(pluginComponentKinds)
