/*
 * Builds the chat section of the settings dialog from what the account, its organization and the
 * person's country allow. The available settings become rows, and the same rows feed both the
 * search and the rendered content, so the two cannot drift apart.
 */
import { IconMsgContent } from "../../../base/design-system/index.ts"
import { useLocale, useTranslations } from "../../../base/i18n/index.ts"
import { useAppSettings, useAuthenticatedSession } from "../../../service/account/index.ts"
import { splitKeywords } from "../sections/splitKeywords.ts"
import { ProfileSidebarMenu, type SettingsDialogSection } from "../SettingsSection.ts"
import { ChatSection } from "./ChatSection.tsx"
import { getCountryFromISO3166 } from "./getCountryFromISO3166.ts"
import { useChatSettingsAvailability } from "./useChatSettingsAvailability.ts"

/** What answers may draw on; null where the service offers no choice. */
export function useChatSection(): SettingsDialogSection | null {
  const t = useTranslations("Personalization.chat")
  const { session } = useAuthenticatedSession()
  const { chatToolMemoriesEnabled, knowledgeBaseEnabled } = useAppSettings()
  const availability = useChatSettingsAvailability({
    session,
    isAcceleratedAnswerAvailable: session.organization.featureFlags["accelerated_answers"] === true,
    isMemoriesFeatureAvailable: chatToolMemoriesEnabled.value,
    isKnowledgeFeatureAvailable: knowledgeBaseEnabled.value
  })
  // Named in the language of the app: "DE" becomes "Germany" in English. Without a country the
  // text is empty, but then the localisation row is filtered out below.
  const country = getCountryFromISO3166(session.user.country, useLocale()) ?? ""
  // The order here is the order on screen. The names serve as keys of the availability, of the
  // texts and of the saved settings, so they must match in all three.
  const rows = (["flashAnswers", "memories", "knowledge", "localisation"] as const)
    .filter((setting) => availability[setting])
    .map((setting) => ({
      setting,
      searchId: `chat.${setting}`,
      title: t(`${setting}.title`),
      description: t(`${setting}.description`, { country })
    }))
  // Comes after all hooks, which have to run on every render.
  if (rows.length === 0) return null
  return {
    title: t("title"),
    searchItems: rows.map(({ searchId, title, description }) => ({
      id: searchId,
      title,
      description,
      keywords: splitKeywords(t("keywords"))
    })),
    sidebarItem: {
      label: t("title"),
      icon: IconMsgContent,
      menu: ProfileSidebarMenu.Chat,
      isUnseen: false
    },
    content: () => <ChatSection rows={rows} />
  }
}
