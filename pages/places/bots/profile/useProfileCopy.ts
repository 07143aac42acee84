/*
 * Gives the translated texts of a bot's profile as objects, with functions where a text needs a
 * value. Each hook memoizes its object on the translator, so what depends on the object isn't
 * redone while the translator stays the same.
 */
import { useMemo } from "react"
import { useTranslations } from "../../../base/i18n/index.ts"

/**
 * Lets plain functions such as nameProblemText take the translator as an argument, as they can't
 * call the hook themselves.
 */
export type ProfileTranslator = ReturnType<typeof useTranslations<"Bots.profile">>

/** What a bot's profile says beside what it shows. */
export interface AgentProfileCopy {
  readonly about: (name: string) => string
  readonly advancedSettings: string
  readonly recentActivity: string
}

export interface PluginsSectionCopy {
  readonly title: string
  readonly hint: (botName: string) => string
  readonly registryDown: string
  readonly none: string
  readonly toggleLabel: (title: string) => string
  /**
   * Takes the endings already joined into one string, as pluginRowValue passes them.
   */
  readonly opens: (types: string) => string
  readonly shared: string
  readonly yours: string
}

export function useAgentProfileCopy(): AgentProfileCopy {
  const t = useTranslations("Bots.profile")
  return useMemo(
    () => ({
      about: (name) => t("about", { name }),
      advancedSettings: t("advanced_settings"),
      recentActivity: t("recent_activity")
    }),
    [t]
  )
}

export function usePluginsSectionCopy(): PluginsSectionCopy {
  const t = useTranslations("Bots.profile.plugins")
  return useMemo(
    () => ({
      title: t("title"),
      hint: (name) => t("hint", { name }),
      registryDown: t("registry_down"),
      none: t("none"),
      toggleLabel: (title) => t("toggle", { title }),
      opens: (types) => t("opens", { types }),
      shared: t("shared"),
      yours: t("yours")
    }),
    [t]
  )
}
