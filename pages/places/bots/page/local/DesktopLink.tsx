/*
 * Draws a secondary button that leads to the given address, with an arrow that screen readers pass
 * over.
 */
import { IconArrowUpRight, SivoButton } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"

export function DesktopLink({ href }: { readonly href: string }) {
  const t = useTranslations("Bots.page")
  return (
    <SivoButton variant="secondary" href={href}>
      {t("open_in_desktop")}
      <IconArrowUpRight aria-hidden size={16} />
    </SivoButton>
  )
}
