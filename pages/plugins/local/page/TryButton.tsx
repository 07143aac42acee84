/*
 * Turns a plugin into the draft of a new session. A click reports the event with the plugin and
 * the locale, builds the prompt, and opens the address made from it.
 */
import type { LocalPlugin } from "#shared/local-plugins/LocalPlugin.ts"
import { TrackingEventName } from "#shared/telemetry/index.ts"
import { IconFlask, SivoButton } from "../../../design-system/index.ts"
import { useLocale, useTranslations } from "../../../i18n/index.ts"
import { newSessionDraftHref, useAppNavigationActions } from "../../../navigation/index.ts"
import { track } from "../../../telemetry/index.ts"
import { getTryPrompt } from "../model/getTryPrompt.ts"
import { getPluginPromptProperties } from "../model/pluginEventProperties.ts"

/** Begins a session with a text that uses the plugin. The user reads it first, and sends it. */
export function TryButton({ plugin }: { readonly plugin: LocalPlugin }) {
  const t = useTranslations("Plugins.try")
  const locale = useLocale()
  // Opening the draft adds a history entry, so the way back leads to the plugin's page.
  const { push } = useAppNavigationActions()
  return (
    <SivoButton
      icon={IconFlask}
      onClick={() => {
        track(TrackingEventName.PLUGIN_PROMPT_CLICKED, getPluginPromptProperties(plugin, locale))
        // `t` goes along as `getFallback`, so the prompt can also come from this component's
        // translations.
        push(newSessionDraftHref(getTryPrompt(plugin, { locale, getFallback: t })))
      }}
    >
      {t("action")}
    </SivoButton>
  )
}
