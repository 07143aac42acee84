/*
 * Offers two icon links into a temporary chat, one for ordinary chats and one for work, which
 * differ in address and label. Both go through TemporaryChatLink, which captures the prompt on
 * click.
 */
import {
  IconHatGlasses,
  SivoButtonTooltip,
  type SivoButtonProps
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { AppButtonLink } from "../../../service/navigation/index.ts"
import { useCaptureTemporaryChatPromptHandoff } from "./useCaptureTemporaryChatPromptHandoff.ts"

/**
 * The looks that a caller may set; address, label and click handler stay out of its hands.
 */
type ButtonStyle = Pick<SivoButtonProps, "className" | "size" | "variant">

/** Leads to a temporary chat, and takes along what the composer holds. */
export function IncognitoButton(style: ButtonStyle) {
  const t = useTranslations("Chat.navigation_bar")
  return <TemporaryChatLink {...style} href="/incognito" label={t("incognito_button_tooltip")} />
}

/** The same for work. */
export function WorkModeTemporaryChatButton(style: ButtonStyle) {
  const t = useTranslations("Chat.temporary")
  return <TemporaryChatLink {...style} href="/work/temporary-chat" label={t("button_tooltip")} />
}

interface TemporaryChatLinkProps extends ButtonStyle {
  readonly href: string
  readonly label: string
}

/**
 * The header passes just a class name, so the muted default applies there. The label serves twice,
 * as accessible name and as tooltip.
 */
function TemporaryChatLink({
  variant = "ghost-muted",
  label,
  ...linkProps
}: TemporaryChatLinkProps) {
  return (
    <AppButtonLink
      {...linkProps}
      variant={variant}
      mode="icon-only"
      icon={IconHatGlasses}
      aria-label={label}
      // Before the page changes, and the composer with it.
      onClick={useCaptureTemporaryChatPromptHandoff()}
    >
      <SivoButtonTooltip>{label}</SivoButtonTooltip>
    </AppButtonLink>
  )
}
