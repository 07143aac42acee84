import { z } from "zod"
import { knownText } from "../chat/otherText.ts"
import { HIRE_LEVELS } from "./InboxItem.ts"

/** A tool of an app, with the rule that allows it for good. */
const toolSchema = z.object({
  name: z.string(),
  title: z.string(),
  ruleId: z.string().nullish()
})
export type AppTitledTool = z.infer<typeof toolSchema>

/** What a bot may do with one app. */
export const AppAccessSchema = z.object({
  server: z.string(),
  name: z.string(),
  iconUrl: z.string().nullish(),
  level: z.enum(HIRE_LEVELS),
  onItsOwn: z.array(toolSchema),
  asksFirst: z.array(toolSchema),
  /** It asks or not as its approval mode says. */
  byMode: z.array(toolSchema)
})
export type AppAccess = z.infer<typeof AppAccessSchema>

/** A tool, or all on one website, that the user has allowed for good. */
export const ToolRuleSchema = z.object({
  ruleId: z.string(),
  server: z.string(),
  title: z.string(),
  /** What it holds for, such as a site. Null for everything. */
  scope: z.string().nullable()
})
export type ToolRule = z.infer<typeof ToolRuleSchema>

/** The model that a bot runs on, and why on that one. */
export const ModelChoiceSchema = z.object({
  label: z.string(),
  workspaceName: z.string().nullish(),
  reason: knownText<"preferred" | "not_in_catalog" | "user_picked" | "preferred_not_served">(),
  preferredLabel: z.string().nullish(),
  provider: z.string().nullish()
})
export type ModelChoice = z.infer<typeof ModelChoiceSchema>
