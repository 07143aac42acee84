/*
 * Lists the muted apps, each with a button to unmute it, and looks after the keyboard focus when a
 * row is about to go. The rows come from apps alone, so a pressed button only reports its key, and
 * the row stays until the parent passes a list without it.
 */
import { useRef } from "react"
import type { MutedApp } from "#shared/desktop/recording/rpc.ts"
import { SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { SettingsSearchTarget } from "../rows/SettingsSearchTarget.tsx"

interface MutedAppListProps {
  readonly apps: readonly MutedApp[]
  readonly onUnmute: (key: string) => void
}

/** Programs whose calls bring no offer, and the way back. */
export function MutedAppList({ apps, onUnmute }: MutedAppListProps) {
  const t = useTranslations("settings.meetings.mutedApps")
  // The last resort for the focus. Its tabIndex of -1 lets code focus the heading without adding
  // it to the tab order.
  const heading = useRef<HTMLHeadingElement>(null)
  const unmute = (key: string, row: Element | null) => {
    // The button goes with its app, and the keys would go on from nowhere.
    const neighbour = row?.nextElementSibling ?? row?.previousElementSibling
    // The row after comes first, then the row before. Unmuting Zoom above Teams focuses the button
    // of Teams; unmuting Teams next finds no neighbour, and the heading takes the focus.
    const next = neighbour?.querySelector("button") ?? heading.current
    next?.focus()
    // This comes after the focus has moved, while the neighbouring rows are still in the document.
    onUnmute(key)
  }
  return (
    <SettingsSearchTarget searchId="meetings.mutedApps">
      <div className="py-3.25 text-ui-sm">
        <h3 ref={heading} tabIndex={-1} className="font-medium outline-none">
          {t("title")}
        </h3>
        <p className="text-muted">{apps.length > 0 ? t("description") : t("none")}</p>
        <ul className="grid gap-1 pt-2 empty:hidden">
          {apps.map(({ key, name }) => (
            <li key={key} className="flex min-h-9 items-center gap-2.5">
              <span className="min-w-0 flex-1 wrap-anywhere">{name}</span>
              <SivoButton
                variant="secondary"
                size="sm"
                aria-label={t("askAgainFor", { name })}
                onClick={({ currentTarget }) => unmute(key, currentTarget.closest("li"))}
              >
                {t("askAgain")}
              </SivoButton>
            </li>
          ))}
        </ul>
      </div>
    </SettingsSearchTarget>
  )
}
