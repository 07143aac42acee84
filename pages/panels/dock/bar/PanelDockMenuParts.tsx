/*
 * Draws the pieces of a dock menu: a heading with its one action, the rows, and what may stand at
 * a row's end. A row chooses the text of its second line, and that choice also decides how a
 * control beside it is aligned. Controls and actions share one end element and differ only in the
 * classes they hand it. Nothing here keeps state; all of it follows from the props.
 */
import type { ReactNode } from "react"
import {
  cn,
  IconExternalLink,
  SivoDropdownMenuItem,
  SivoDropdownMenuLabel
} from "../../../base/design-system/index.ts"
import type { PanelDockMenu, PanelDockMenuItem } from "./PanelDockMenu.ts"

/** Names the collection; its one action stands at the end. */
export function PanelDockMenuHeader({ menu }: { readonly menu: PanelDockMenu }) {
  // While isPending is true the action is disabled, so a second press cannot start it again; left
  // out, the action stays enabled.
  const { label, headerAction: action } = menu
  return (
    <div className="flex items-center gap-1">
      <SivoDropdownMenuLabel className="min-w-0 flex-1 truncate">{label}</SivoDropdownMenuLabel>
      {action && (
        <SivoDropdownMenuItem
          aria-label={action.label}
          title={action.label}
          disabled={action.isPending}
          onSelect={action.onSelect}
          className="w-7 justify-center px-0 [&_svg]:size-4"
        >
          {action.icon}
        </SivoDropdownMenuItem>
      )}
    </div>
  )
}

/** One thing of the collection. */
export function PanelDockMenuRow({ item }: { readonly item: PanelDockMenuItem }) {
  const { icon, title, subtitle, tooltip, status, detail, isDetailInline, isExternal } = item
  // An inline detail goes to the row's end and leaves this line to the subtitle; otherwise the
  // detail replaces the subtitle. With the subtitle Draft and the detail 3 pages, inline shows
  // Draft below and 3 pages at the end; not inline, 3 pages stands below and Draft is not shown.
  const secondLine = isDetailInline ? subtitle : (detail ?? subtitle)
  const row = (
    <SivoDropdownMenuItem
      title={tooltip}
      disabled={!item.onSelect}
      // The menu's own event does not know the keys.
      onClick={item.onSelect}
      // What opens nothing is still there to be read.
      className="min-w-0 flex-1 off:opacity-100"
    >
      <span className="flex min-w-0 flex-1 items-start gap-2">
        {icon && <PanelItemIcon>{icon}</PanelItemIcon>}
        <MenuItemLines title={title} detail={secondLine} />
        {isDetailInline && detail && <PanelItemEnd>{detail}</PanelItemEnd>}
        {status && <PanelItemEnd>{status}</PanelItemEnd>}
        {isExternal && <IconExternalLink size={14} className="mt-0.5 shrink-0 text-subtle" />}
      </span>
    </SivoDropdownMenuItem>
  )
  if (!item.control) return row
  return (
    // Beside the row, whose press and keys it would share inside.
    <div role="none" className="flex">
      {row}
      <PanelDockMenuItemControl hasTwoLines={Boolean(secondLine)}>
        {item.control}
      </PanelDockMenuItemControl>
    </div>
  )
}

function PanelItemIcon({ children }: { readonly children: ReactNode }) {
  return (
    <span className="mt-px grid size-4 shrink-0 place-items-center text-muted [&>svg]:size-4">
      {children}
    </span>
  )
}

function PanelItemEnd({ children }: { readonly children: ReactNode }) {
  return <span className="shrink-0 text-ui-xs leading-4.5 text-subtle">{children}</span>
}

export interface MenuItemLinesProps {
  readonly title: ReactNode
  readonly detail?: ReactNode
}

/**
 * The bdi keeps a right-to-left title from reordering the text around it. Without min-w-0 the
 * block would not shrink within its flex row, and long text would not be cut.
 */
export function MenuItemLines({ title, detail }: MenuItemLinesProps) {
  return (
    <span className="min-w-0 flex-1">
      <bdi className="block truncate">{title}</bdi>
      {detail && <span className="block truncate text-ui-xs text-subtle">{detail}</span>}
    </span>
  )
}

export interface PanelDockMenuItemEndProps {
  readonly hasTwoLines: boolean
  readonly children?: ReactNode
}

/** What an item can do besides opening: seen while the item is pointed at or has the focus. */
export function PanelDockMenuItemAction(props: PanelDockMenuItemEndProps) {
  // Hidden by opacity, the action keeps its width and can still take the focus that reveals it.
  // Without pointer events, it cannot be pressed while it is unseen.
  return (
    <ItemEnd
      {...props}
      className={cn(
        "pointer-events-none opacity-0",
        "in-[:hover]:pointer-events-auto in-[:hover]:opacity-100",
        "in-[:focus-within]:pointer-events-auto in-[:focus-within]:opacity-100"
      )}
    />
  )
}

/** What belongs to an item at all times. */
export function PanelDockMenuItemControl(props: PanelDockMenuItemEndProps) {
  return <ItemEnd {...props} className="h-auto" />
}

function ItemEnd({
  hasTwoLines,
  className,
  children
}: PanelDockMenuItemEndProps & { readonly className?: string }) {
  // Beside two lines the end stands at the top, level with the title; beside one it is centred.
  return (
    <span
      className={cn(
        "flex h-4.5 shrink-0 items-center",
        hasTwoLines ? "self-start" : "self-center",
        className
      )}
    >
      {children}
    </span>
  )
}
