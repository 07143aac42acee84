import { SivoSkeleton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

/** Stands for a bot's name until somebody knows it. */
export function KivetNameSkeleton() {
  const t = useTranslations("Bots.names")
  return (
    <div data-testid="oska-kivet-name-skeleton">
      <span className="sr-only">{t("loading")}</span>
      <SivoSkeleton className="h-3 w-20" />
    </div>
  )
}

/** Keeps the place of a button in a bar that comes with the bot. */
export const TopBarTogglePlaceholder = () => (
  <SivoSkeleton data-testid="oska-bot-loading-toggle" className="size-7 rounded-control" />
)
