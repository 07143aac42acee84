import { SivoTypographyP } from "../../../../base/design-system/index.ts"
import { useFormatter, useTranslations } from "../../../../base/i18n/index.ts"

const knownParts = ["agents", "commands", "hooks", "language_servers", "output_styles"] as const

export interface LocalPluginUnsupportedNoteProps {
  readonly unsupportedParts: readonly string[]
}

/** What a plugin brings along in vain. */
export function LocalPluginUnsupportedNote({ unsupportedParts }: LocalPluginUnsupportedNoteProps) {
  const t = useTranslations("Plugins.local")
  const format = useFormatter()
  if (unsupportedParts.length === 0) return null
  const labels = unsupportedParts.map((part) => {
    const known = knownParts.find((name) => name === part)
    // A newer host may know parts that this page has no word for.
    return known ? t(`unsupported_parts.${known}`) : part
  })
  const parts = format.list(labels, { type: "unit", style: "short" })
  return <SivoTypographyP variant="muted">{t("unsupported", { parts })}</SivoTypographyP>
}
