/*
 * Gathers the sections about conversations, or an empty list where SERVES_CHAT is off.
 */
import { useClientEnv } from "../../../service/account/index.ts"
import { useChatSection } from "../chat/useChatSection.tsx"
import { usePersonalizationSection } from "../personalization/usePersonalizationSection.tsx"
import { usePrivacySection } from "../privacy/usePrivacySection.tsx"
import type { SettingsDialogSection } from "../SettingsSection.ts"

/** What shapes conversations; nothing where the service has none. */
export function useConversationSections(): readonly SettingsDialogSection[] {
  // All three hooks run before the flag is looked at, since React needs the same hooks in every
  // render.
  const sections = [usePersonalizationSection(), useChatSection(), usePrivacySection()]
  return useClientEnv("SERVES_CHAT") ? sections.filter((section) => section !== null) : []
}
