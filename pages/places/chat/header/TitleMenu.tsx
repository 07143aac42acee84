/*
 * Draws a page title as a button that opens a menu: rename first, the caller's own actions next,
 * and delete last behind a separator. It holds no state and no translations; the caller passes in
 * labels, handlers and the drawn title.
 */
import type { ReactNode } from "react"
import {
  IconPencil,
  IconTrash,
  SivoButton,
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuItem,
  SivoDropdownMenuSeparator,
  SivoDropdownMenuTrigger,
  SivoDropdownMenuTriggerChevronIcon
} from "../../../base/design-system/index.ts"

export interface TitleMenuProps {
  /**
   * Plain text for the button's hover title, apart from children, which may be an animated or
   * otherwise decorated form of it.
   */
  readonly title: string
  readonly renameLabel: string
  readonly deleteLabel: string
  readonly onRename: () => void
  readonly onDelete: () => void
  /**
   * Handed unchanged to the menu's content. A rename that swaps this menu for a field needs a say
   * in where focus goes as the menu closes.
   */
  readonly onCloseAutoFocus: (event: Event) => void
  /** Menu items for what else can be done. */
  readonly actions?: ReactNode
  /** The title as it is drawn. */
  readonly children: ReactNode
}

/** The title of a page, which opens what can be done with all that stands there. */
export function TitleMenu({
  title,
  renameLabel,
  deleteLabel,
  onRename,
  onDelete,
  onCloseAutoFocus,
  actions,
  children
}: TitleMenuProps) {
  // Button and text may both shrink, so a long title is cut short while the chevron stays visible.
  return (
    <SivoDropdownMenu>
      <SivoDropdownMenuTrigger asChild>
        <SivoButton variant="ghost" title={title} className="-ms-2.75 min-w-0 shrink text-default">
          <span dir="auto" className="truncate">
            {children}
          </span>
          <SivoDropdownMenuTriggerChevronIcon className="shrink-0 text-muted" />
        </SivoButton>
      </SivoDropdownMenuTrigger>
      <SivoDropdownMenuContent onCloseAutoFocus={onCloseAutoFocus}>
        <SivoDropdownMenuItem icon={IconPencil} onClick={onRename}>
          {renameLabel}
        </SivoDropdownMenuItem>
        {actions}
        <SivoDropdownMenuSeparator />
        <SivoDropdownMenuItem icon={IconTrash} isDestructive onClick={onDelete}>
          {deleteLabel}
        </SivoDropdownMenuItem>
      </SivoDropdownMenuContent>
    </SivoDropdownMenu>
  )
}
