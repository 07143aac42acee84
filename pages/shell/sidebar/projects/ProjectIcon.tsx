import type { ReactNode } from "react"
import {
  IconChevronDownSm,
  IconFolder,
  IconFolderOpen,
  cn
} from "../../../base/design-system/index.ts"
import { WorkProjectIcon } from "../../../places/chat/index.ts"
import { SidebarRowLeadingIcon } from "../rows/SidebarRowLeadingIcon.tsx"

export interface ProjectIconProps {
  readonly icon?: string | null
  readonly isOpen: boolean
  /** Lets the pointer open and close the project without leaving the page. Keys do it on the row. */
  readonly onToggle?: () => void
  /** In place of the icon, for projects that have icons of another kind. */
  readonly children?: ReactNode
}

/** The project's own icon, or a folder. Under the pointer it becomes an arrow. */
export function ProjectIcon({ icon = null, isOpen, onToggle, children }: ProjectIconProps) {
  const shown = children ?? (
    <WorkProjectIcon
      icon={icon}
      size="sm"
      fallback={<SidebarRowLeadingIcon icon={isOpen ? IconFolderOpen : IconFolder} />}
    />
  )
  if (!onToggle) return shown
  return (
    <span
      aria-hidden
      className="group/toggle grid size-4 place-items-center"
      onClick={(event) => {
        // The row would lead to the project's page.
        event.preventDefault()
        event.stopPropagation()
        onToggle()
      }}
    >
      <span className="grid group-hover/row:hidden">{shown}</span>
      <IconChevronDownSm
        size={14}
        className={cn(
          "hidden group-hover/row:block group-hover/toggle:text-default motion-safe:transition-[rotate]",
          !isOpen && "-rotate-90 rtl:rotate-90"
        )}
      />
    </span>
  )
}
