/*
 * Builds a dropdown of help links from what the environment and the support messenger offer. Links
 * to the help center and to support are collected first, and the legal section is built apart from
 * them, since it has its own label and stands last. If both turn out empty, the component renders
 * nothing, not even its trigger. The open state feeds the dropdown and also the observer that
 * reports when the support entry has been shown.
 */
import { useState } from "react"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import {
  IconBook,
  IconChatBubble,
  IconCircleQuestion,
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuLabel,
  SivoDropdownMenuSeparator,
  SivoDropdownMenuTrigger
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { track } from "../../../base/telemetry/index.ts"
import { buildTermsAndPrivacySection } from "../help-links/buildTermsAndPrivacySection.ts"
import type { HelpLink } from "../help-links/HelpLink.ts"
import { HelpLinkMenuItem } from "../help-links/HelpLinkItem.tsx"
import { useClientEnvironment } from "../settings/useClientEnv.ts"
import { IntercomEntryShownObserver } from "../support-messenger/IntercomEntryShownObserver.tsx"
import { useSupportMessenger } from "../support-messenger/useSupportMessenger.ts"
import { AccountMenuIconButton } from "./AccountMenuPieces.tsx"

/** Where to ask, and what the service promises. Without anything to show it stays away. */
export function HelpMenu() {
  const t = useTranslations("AccountMenu.help")
  // Controlled here rather than inside the dropdown, because the observer below has to know it
  // too.
  const [isOpen, setIsOpen] = useState(false)
  const messenger = useSupportMessenger()
  const env = useClientEnvironment()
  const legal = buildTermsAndPrivacySection({
    externalLinks: {
      termsOfServiceUrl: env.TERMS_OF_SERVICE_URL,
      privacyPolicyUrl: env.PRIVACY_POLICY_URL
    },
    sectionLabel: t("legal"),
    termsOfServiceLabel: t("terms_of_service"),
    privacyPolicyLabel: t("privacy_policy")
  })
  const links: HelpLink[] = []
  // An unset or empty address adds no entry, so the help center link is never rendered without a
  // target.
  if (env.HELP_CENTER_URL) {
    links.push({
      id: "link_help_center",
      label: t("help_center"),
      Icon: IconBook,
      href: env.HELP_CENTER_URL,
      isExternalLink: true
    })
  }
  // The observer below checks the same flag, so the shown event is tied to menus that really
  // contain this entry.
  if (messenger.isAvailable) {
    const { show } = messenger
    links.push({ id: "support", label: t("support"), Icon: IconChatBubble, onClick: show })
  }
  // This return has to stay below the hooks, which must run in the same order on every render.
  if (links.length === 0 && !legal) return null
  return (
    <SivoDropdownMenu open={isOpen} onOpenChange={setIsOpen}>
      <SivoDropdownMenuTrigger asChild>
        <AccountMenuIconButton icon={IconCircleQuestion} aria-label={t("label")} />
      </SivoDropdownMenuTrigger>
      <IntercomEntryShownObserver
        open={isOpen && messenger.isAvailable}
        onShown={() => track(TrackingEventName.SUPPORT_MESSENGER_ENTRY_SHOWN)}
      />
      <SivoDropdownMenuContent side="right" align="start">
        {links.map((link) => (
          <HelpLinkMenuItem key={link.id} link={link} />
        ))}
        {links.length > 0 && legal && <SivoDropdownMenuSeparator />}
        {legal && <SivoDropdownMenuLabel inset>{legal.label}</SivoDropdownMenuLabel>}
        {legal?.links.map((link) => (
          <HelpLinkMenuItem key={link.id} link={link} />
        ))}
      </SivoDropdownMenuContent>
    </SivoDropdownMenu>
  )
}
