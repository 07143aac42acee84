/*
 * The last item of a shortened project menu, which says how many projects are left out and lets
 * the caller reveal them.
 */
import { useTranslations } from "../../../base/i18n/index.ts"
import { BaseMenuItem } from "./BaseMenuItem.tsx"

export interface SeeAllProjectsMenuItemProps {
  /**
   * Goes into the label as its count: with 12 projects and 10 shown it is 2.
   */
  readonly hiddenProjectsCount: number
  readonly onClick: () => void
}

/** Ends a menu that leaves projects out. */
export function SeeAllProjectsMenuItem({
  hiddenProjectsCount,
  onClick
}: SeeAllProjectsMenuItemProps) {
  const t = useTranslations("Chat")
  return (
    <BaseMenuItem
      motionKey="see-all"
      onClick={(event) => {
        // The menu stays open.
        event.preventDefault()
        onClick()
      }}
    >
      {t("left_panel.projects_section.see_all_label", { count: hiddenProjectsCount })}
    </BaseMenuItem>
  )
}
