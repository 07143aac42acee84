/*
 * An icon button that leaves the creating to its caller. It has no visible text, so one translated
 * label serves as accessible name and as tooltip.
 */
import { IconPlus } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { sidebarRowActionClasses } from "../rows/SidebarRowMenu.tsx"

export function NewProjectButton({ onClick }: { readonly onClick: () => void }) {
  const label = useTranslations("Projects")("new")
  return (
    <button
      type="button"
      aria-label={label}
      title={label}
      onClick={onClick}
      className={sidebarRowActionClasses}
    >
      <IconPlus size={14} aria-hidden />
    </button>
  )
}
