import { RovingFocus } from "radix-ui/internal"
import {
  useId,
  useLayoutEffect,
  useRef,
  useState,
  type DragEvent,
  type HTMLAttributes,
  type ReactNode,
  type Ref,
  type RefObject
} from "react"
import {
  cn,
  sidebarMenuVariants,
  SivoHoverCardTrigger,
  SivoSidebar
} from "../../../base/design-system/index.ts"
import { AppLink } from "../../../service/navigation/index.ts"
import { useSidebarJumpNumber } from "../jumps/jumpNumbers.ts"
import { JUMP_ROW_ID_ATTRIBUTE, JUMP_TARGET_ATTRIBUTE } from "../jumps/readJumpRows.ts"
import { RowText } from "./RowText.tsx"
import { useSidebarEnterFade } from "./SidebarListMotion.tsx"
import { SidebarContextMenu, SidebarRowMenuButton, type SidebarRowMenu } from "./SidebarRowMenu.tsx"
import { useRowActivation, type RowActivation } from "./useRowActivation.ts"

export interface SidebarRowProps extends RowActivation {
  readonly label: string
  /** An icon or a mark, 16 px wide. */
  readonly leadingIcon?: ReactNode
  readonly isUnread?: boolean | undefined
  /** It names the rows below it. */
  readonly isHeading?: boolean
  /** Says more of the row, beside the sidebar. A `SivoHoverCardGroup` has to stand around it. */
  readonly hoverCard?: ReactNode
  readonly onDragStart?: ((event: DragEvent<HTMLElement>) => void) | undefined
  readonly menu?: (SidebarRowMenu & { readonly label: string }) | undefined
  /** The row has the focus again. */
  readonly onMenuClosed?: (() => void) | undefined
  /** Takes the focus when it appears. */
  readonly hasFocusAtFirst?: boolean | undefined
  /** What a number key opens that leads to this row. */
  readonly jumpTarget?: string | undefined
  readonly trailingItems?: ReactNode
  /** Shown while the pointer or the focus is on the row. */
  readonly hoverTrailingItems?: ReactNode
  /** Rows below this one, inside its item. */
  readonly children?: ReactNode
}

/** An entry of a sidebar: a chat, a project, a page. */
export function SidebarRow({
  label,
  leadingIcon,
  isUnread = false,
  isHeading = false,
  hoverCard,
  onDragStart,
  menu,
  onMenuClosed,
  hasFocusAtFirst = false,
  jumpTarget,
  trailingItems,
  hoverTrailingItems,
  children,
  ...activation
}: SidebarRowProps) {
  const { href, isActive = false, expansion, onDoubleClick } = activation
  const id = useId()
  const item = useRowFocus(hasFocusAtFirst)
  const jumpNumber = useSidebarJumpNumber(jumpTarget === undefined ? undefined : id)
  const styles = sidebarMenuVariants({ isActive, isUnread })
  const onClick = useRowActivation(activation)
  const enterFade = useSidebarEnterFade()
  const link = useRef<HTMLElement>(null)
  // Menus are costly: a row has its own only once the pointer or the focus was there.
  const [isReached, setIsReached] = useState(false)

  const elementProps: HTMLAttributes<HTMLElement> = {
    ...(jumpTarget !== undefined && {
      [JUMP_TARGET_ATTRIBUTE]: jumpTarget,
      [JUMP_ROW_ID_ATTRIBUTE]: id
    }),
    "aria-current": isActive ? "page" : undefined,
    "aria-expanded": expansion?.isOpen,
    draggable: onDragStart !== undefined,
    onDragStart,
    onClick,
    onDoubleClick,
    className: styles.base({
      className: [
        isHeading && "font-medium",
        menu && [leavesRoomForButton, "group-has-data-[state=open]/row:bg-state-hover"]
      ]
    }),
    children: (
      <>
        <span className={styles.gutter()}>{leadingIcon}</span>
        <span dir="auto" title={hoverCard ? undefined : label} className={styles.label()}>
          <RowText text={label} />
        </span>
        {jumpNumber === undefined ? (
          trailingItems && <span className={styles.detail()}>{trailingItems}</span>
        ) : (
          <kbd className={styles.detail()}>{jumpNumber}</kbd>
        )}
      </>
    )
  }
  const marks = { "data-sidebar": "menu-button", "data-active": isActive ? "" : undefined }
  const row = (
    <RovingFocus.Item asChild focusable tabStopId={id} active={isActive}>
      {href === null ? (
        <button ref={link as Ref<HTMLButtonElement>} type="button" {...marks} {...elementProps} />
      ) : (
        <AppLink ref={link as Ref<HTMLAnchorElement>} href={href} {...marks} {...elementProps} />
      )}
    </RovingFocus.Item>
  )
  return (
    <SivoSidebar.MenuLayoutItem ref={item} data-fold-row-id={id} {...enterFade}>
      <div
        className="group/row relative"
        onPointerEnter={() => setIsReached(true)}
        onFocus={() => setIsReached(true)}
      >
        {hoverCard ? <SivoHoverCardTrigger card={hoverCard}>{row}</SivoHoverCardTrigger> : row}
        {isReached && (menu || hoverTrailingItems) && (
          <RowActions row={link} menu={menu} onMenuClosed={onMenuClosed}>
            {hoverTrailingItems}
          </RowActions>
        )}
      </div>
      {children}
    </SivoSidebar.MenuLayoutItem>
  )
}

interface RowActionsProps extends Pick<SidebarRowProps, "menu" | "onMenuClosed" | "children"> {
  readonly row: RefObject<HTMLElement | null>
}

/** Shown while the pointer or the focus is on the row. */
function RowActions({ row, menu, onMenuClosed, children }: RowActionsProps) {
  const onCloseAutoFocus = (event: Event): void => {
    // The menu's button is hidden again by now.
    event.preventDefault()
    row.current?.focus()
    onMenuClosed?.()
  }
  return (
    <div
      className={cn(
        "absolute end-1 top-1 z-1 flex group-data-[collapsed=icon]/sidebar:hidden",
        "invisible group-focus-within/row:visible group-hover/row:visible has-data-[state=open]:visible"
      )}
    >
      {children}
      {menu && (
        <>
          <SidebarContextMenu menu={menu} row={row} onCloseAutoFocus={onCloseAutoFocus} />
          <SidebarRowMenuButton
            menu={menu}
            label={menu.label}
            onCloseAutoFocus={onCloseAutoFocus}
          />
        </>
      )}
    </div>
  )
}

/** The row's text ends before its menu button while that shows. */
const leavesRoomForButton =
  "group-focus-within/row:pe-7 group-hover/row:pe-7 group-has-data-[state=open]/row:pe-7"

/** When a row goes that has the focus, another one near it gets it, and the keys go on working. */
function useRowFocus(hasFocusAtFirst: boolean) {
  const item = useRef<HTMLLIElement>(null)
  const isFirst = useRef(true)
  useLayoutEffect(() => {
    if (isFirst.current && hasFocusAtFirst) {
      item.current?.querySelector<HTMLElement>(rowSelector)?.focus()
    }
    isFirst.current = false
  }, [hasFocusAtFirst])
  useLayoutEffect(() => {
    const row = item.current
    return () => {
      if (!row?.contains(document.activeElement)) return
      const links = [...(row.closest("nav")?.querySelectorAll<HTMLElement>(rowSelector) ?? [])]
      const place = links.findIndex((link) => row.contains(link))
      const next = links.find((link, index) => index > place && !row.contains(link))
      const neighbour = next ?? links[place - 1]
      neighbour?.focus()
      // React hears of no focus while it changes the page, and the row would have no menu.
      queueMicrotask(() => {
        if (document.activeElement !== neighbour) return
        neighbour?.blur()
        neighbour?.focus()
      })
    }
  }, [])
  return item
}

const rowSelector = "[data-sidebar=menu-button]"
