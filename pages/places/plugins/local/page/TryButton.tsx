import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import type { LocalPlugin } from "#shared/records/local-plugins/LocalPlugin.ts"
import { IconFlask, SivoButton } from "../../../../base/design-system/index.ts"
import { useLocale, useTranslations, withoutIsolation } from "../../../../base/i18n/index.ts"
import { track } from "../../../../base/telemetry/index.ts"
import { useSession } from "../../../../service/account/index.ts"
import {
  codeRoutes,
  newSessionDraftHref,
  useAppNavigationActions
} from "../../../../service/navigation/index.ts"
import { composerDrafts, draftNewSession } from "../../../../talk/composer/index.ts"
import { getTryPrompt } from "../model/getTryPrompt.ts"
import { getPluginPromptProperties } from "../model/pluginEventProperties.ts"

/** Begins a session, where the plugin is, with a text that uses it. The user reads it first, and sends it. */
export function TryButton({ plugin }: { readonly plugin: LocalPlugin }) {
  const t = useTranslations("Plugins.try")
  const locale = useLocale()
  const { push } = useAppNavigationActions()
  const account = useSession()?.session
  const begin = async (prompt: string): Promise<void> => {
    const { projectId } = plugin
    if (projectId === null || !account) {
      push(newSessionDraftHref(prompt))
      return
    }
    // No address names both a project and a text: a link from elsewhere must not choose a folder.
    await draftNewSession(composerDrafts(account), projectId, prompt)
    push(codeRoutes.project({ projectId }))
  }
  return (
    <SivoButton
      icon={IconFlask}
      onClick={() => {
        track(TrackingEventName.PLUGIN_PROMPT_CLICKED, getPluginPromptProperties(plugin, locale))
        void begin(
          getTryPrompt(plugin, {
            locale,
            getFallback: (key, values) => withoutIsolation(t(key, values))
          })
        )
      }}
    >
      {t("action")}
    </SivoButton>
  )
}
