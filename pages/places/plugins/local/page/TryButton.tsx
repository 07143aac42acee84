import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import type { LocalPlugin } from "#shared/records/local-plugins/LocalPlugin.ts"
import { IconFlask, SivoButton } from "../../../../base/design-system/index.ts"
import { useLocale, useTranslations } from "../../../../base/i18n/index.ts"
import { track } from "../../../../base/telemetry/index.ts"
import {
  newSessionDraftHref,
  useAppNavigationActions
} from "../../../../service/navigation/index.ts"
import { getTryPrompt } from "../model/getTryPrompt.ts"
import { getPluginPromptProperties } from "../model/pluginEventProperties.ts"

/** Begins a session with a text that uses the plugin. The user reads it first, and sends it. */
export function TryButton({ plugin }: { readonly plugin: LocalPlugin }) {
  const t = useTranslations("Plugins.try")
  const locale = useLocale()
  const { push } = useAppNavigationActions()
  return (
    <SivoButton
      icon={IconFlask}
      onClick={() => {
        track(TrackingEventName.PLUGIN_PROMPT_CLICKED, getPluginPromptProperties(plugin, locale))
        push(newSessionDraftHref(getTryPrompt(plugin, { locale, getFallback: t })))
      }}
    >
      {t("action")}
    </SivoButton>
  )
}
