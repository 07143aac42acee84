/*
 * Describes the account and security pages for the settings dialog: title, searchable settings,
 * place in the sidebar and content. Two client settings decide what is offered, and the search
 * items follow the same conditions as the rows on the pages. A search item and the row it leads to
 * are tied together by their id alone.
 */
import { IconShieldCheck, IconUser } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useAppName, useClientEnv } from "../../../service/account/index.ts"
import { splitKeywords } from "../sections/splitKeywords.ts"
import { ProfileSidebarMenu, type SettingsDialogSection } from "../SettingsSection.ts"
import { AccountSection } from "./AccountSection.tsx"
import { SecuritySection } from "./SecuritySection.tsx"

/** The pages of the signed-in person's account. */
export function useAccountSections(): readonly SettingsDialogSection[] {
  const t = useTranslations("Shared.Account")
  const appName = useAppName()
  // A read-only profile loses two things: the search item for e-mail preferences and the second
  // factor. With the provider ory and a writable profile the security page has both of its
  // settings; with ory and a read-only profile just the API keys remain.
  const isReadOnly = useClientEnv("NEXT_PUBLIC_READ_ONLY_PROFILE")
  // Whoever else keeps the identities keeps the second factor too.
  const hasSecondFactor = useClientEnv("NEXT_PUBLIC_IDP_PROVIDER") === "ory" && !isReadOnly
  // The four ids here return as search ids in AccountSection. An item without its row would be
  // found but lead nowhere.
  const account: SettingsDialogSection = {
    title: t("title"),
    searchItems: [
      {
        id: "account.profile",
        title: t("profile.title"),
        description: t("profile.description"),
        keywords: splitKeywords(t("profile.keywords"))
      },
      ...(isReadOnly
        ? []
        : [
            {
              id: "account.emailPreferences",
              title: t("emailPreferences.title"),
              description: t("emailPreferences.description"),
              keywords: splitKeywords(t("emailPreferences.keywords"))
            }
          ]),
      {
        id: "account.export",
        title: t("export.chat.title"),
        description: t("export.chat.description", { appName }),
        keywords: splitKeywords(t("export.chat.keywords"))
      },
      {
        id: "account.delete",
        title: t("deleteAccount.title"),
        description: t("deleteAccount.description"),
        keywords: splitKeywords(t("deleteAccount.keywords"))
      }
    ],
    sidebarItem: {
      label: t("title"),
      icon: IconUser,
      menu: ProfileSidebarMenu.Profile,
      isUnseen: false
    },
    // A function, so the page's element is made when the dialog asks for it and not on each call
    // of this hook.
    content: () => <AccountSection />
  }
  // The API keys are always listed, so this page has something to show even without the second
  // factor.
  const security: SettingsDialogSection = {
    title: t("security"),
    searchItems: [
      ...(hasSecondFactor
        ? [
            {
              id: "security.mfa",
              title: t("mfa.title"),
              keywords: splitKeywords(t("mfa.keywords"))
            }
          ]
        : []),
      {
        id: "security.apiKeys",
        title: t("extensions.cli.api_key_management.title"),
        description: t("extensions.cli.api_key_management.description"),
        keywords: splitKeywords(t("extensions.cli.api_key_management.keywords"))
      }
    ],
    sidebarItem: {
      label: t("security"),
      icon: IconShieldCheck,
      menu: ProfileSidebarMenu.Security,
      isUnseen: false
    },
    // Passes on the flag that also chose the search items above, so that the second factor is
    // found just when it is shown.
    content: () => <SecuritySection hasSecondFactor={hasSecondFactor} />
  }
  return [account, security]
}
