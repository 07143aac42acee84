import { TRPCClientError } from "@trpc/client"
import { z } from "zod"
import { useFormatter, useTranslations } from "../../../base/i18n/index.ts"

const reasons = ["agent_busy", "namespace_collision", "not_saved", "session_running"] as const

const refusalSchema = z.object({
  reason: z.literal("config_change_refused"),
  // Others can come with newer runtimes.
  configChangeReason: z.enum(reasons).catch("not_saved"),
  collidesWith: z.array(z.string()).catch([])
})

const readData = (error: unknown): unknown =>
  error instanceof TRPCClientError ? error.data : undefined

/** Why this machine refused a change. Null for any other failure. */
export function useLocalSkillRefusalMessage(): (error: unknown) => string | null {
  const t = useTranslations("Skills.local.refused")
  const format = useFormatter()
  return (error) => {
    const refusal = refusalSchema.safeParse(readData(error)).data
    if (!refusal) return null
    const { configChangeReason, collidesWith } = refusal
    return configChangeReason === "namespace_collision" && collidesWith.length > 0
      ? t("namespace_collision_named", {
          plugins: format.list(collidesWith, { type: "conjunction" }),
          count: collidesWith.length
        })
      : t(configChangeReason)
  }
}

/** Somebody has changed the skill since it was read, or there is one of that name. */
export const isSkillConflict = (error: unknown): boolean =>
  z.object({ code: z.literal("CONFLICT") }).safeParse(readData(error)).success
