import type { LocalPlugin } from "#shared/records/local-plugins/LocalPlugin.ts"
import { getPluginTitle } from "../../../../parts/plugins/index.ts"

/** What its author lets people begin with, if that is written in their language. */
export const getStarterText = (
  { starterPrompt }: Pick<LocalPlugin, "starterPrompt">,
  locale: string
): string | null => starterPrompt?.text[locale]?.trim() || null

/** Texts for plugins without a starter, by whether somebody types on or sends them as they are. */
export type FallbackPromptKey = "prompt" | "submit_prompt"

export interface TryPromptOptions {
  readonly locale: string
  readonly getFallback: (key: FallbackPromptKey, values: { readonly name: string }) => string
}

/** The words with which a session begins that tries the plugin. */
export const getTryPrompt = (
  plugin: LocalPlugin,
  { locale, getFallback }: TryPromptOptions
): string =>
  getStarterText(plugin, locale) ??
  getFallback(plugin.starterPrompt?.submit ? "submit_prompt" : "prompt", {
    name: formatNameForPrompt(getPluginTitle(plugin))
  })

/** One line, whatever its author has put into it. */
const formatNameForPrompt = (name: string): string => name.replaceAll(/\s+/g, " ")
