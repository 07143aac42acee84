/*
 * Draws the icons of a task's connectors in a list, each with its name as a tooltip and as text
 * for screen readers.
 */
import { useMemo } from "react"
import { useLocale, useTranslations } from "../../base/i18n/index.ts"
import { ConnectorIcon } from "../../parts/connectors/index.ts"
import type { TaskConnector } from "./TaskConnector.ts"

/** In one row, by name. */
export function TaskConnectorIcons({
  connectors
}: {
  readonly connectors: readonly TaskConnector[]
}) {
  const t = useTranslations("Tasks")
  const locale = useLocale()
  // Names are compared by the rules of the user's language. Equal names fall back to the id, so
  // their order doesn't depend on how they came in.
  const sorted = useMemo(() => {
    const { compare } = new Intl.Collator(locale)
    return connectors.toSorted(
      (a, b) => compare(a.displayName, b.displayName) || compare(a.id, b.id)
    )
  }, [connectors, locale])
  return (
    <ul aria-label={t("connectors")} className="flex min-w-0 gap-1 overflow-hidden">
      {sorted.map(({ id, displayName, iconUrl }) => (
        <li key={id} title={displayName}>
          <span className="sr-only">{displayName}</span>
          <ConnectorIcon connector={{ ...(iconUrl && { icon_url: iconUrl }) }} />
        </li>
      ))}
    </ul>
  )
}
