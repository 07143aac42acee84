/*
 * Draws one status line while the bot's connection isn't live, and nothing while it is. A lost
 * connection gives its reason and a button to try again; any other kind says that it is
 * reconnecting.
 */
import { SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { BotConnection } from "../../../bots/procedures/index.ts"

interface ConnectionLineProps {
  readonly connection: BotConnection
  readonly botName: string
}

/** Says that the bot is shown as it was. */
export function ConnectionLine({ connection, botName }: ConnectionLineProps) {
  const t = useTranslations("Bots.page")
  // Stands below the translation hook, since hooks have to run in the same order at each render.
  if (connection.kind === "live") return null
  return (
    <p role="status" className="flex items-center justify-center gap-2 py-1 text-ui-sm text-muted">
      {connection.kind === "lost"
        ? t("lost", { bot: botName, reason: connection.reason })
        : t("reconnecting")}
      {connection.kind === "lost" && (
        <SivoButton
          variant="ghost"
          size="sm"
          isLoading={connection.isRetrying}
          onClick={connection.retry}
        >
          {t("retry")}
        </SivoButton>
      )}
    </p>
  )
}
