import { useComposedRefs } from "radix-ui/internal"
import {
  createContext,
  useContext,
  useEffect,
  useRef,
  type AnchorHTMLAttributes,
  type ComponentProps,
  type HTMLAttributes,
  type ReactNode,
  type Ref
} from "react"
import type { IconComponent } from "../icons/IconComponent.ts"
import { cn } from "../kit/cn.ts"
import { passFocusOn, rowAttribute } from "../list/besideRow.ts"
import { GLIDING_ITEM_ATTRIBUTE, glideItems } from "./glideItems.ts"
import { sidebarMenuVariants } from "./sidebarMenuVariants.ts"

/** Whether the row is drawn in an item that is there already. A list may hold nothing but items. */
const IsInItemContext = createContext(false)

/** A list of rows. */
export function Menu({ className, ...elementProps }: Omit<ComponentProps<"ul">, "ref">) {
  const list = useRef<HTMLUListElement>(null)
  useEffect(() => glideItems(list.current!), [])
  return (
    <IsInItemContext value={false}>
      <ul
        data-sidebar="menu"
        {...elementProps}
        ref={list}
        className={cn("relative flex min-w-0 flex-col", className)}
      />
    </IsInItemContext>
  )
}

export function MenuItem({ ref, className, ...elementProps }: ComponentProps<"li">) {
  const Element = (useContext(IsInItemContext) ? "div" : "li") as "li"
  return (
    <Element
      data-sidebar="menu-item"
      {...rowAttribute}
      {...elementProps}
      ref={useComposedRefs(ref, passFocusOn)}
      className={cn("relative", className)}
    />
  )
}

/** An item that moves to its new place when others are added, removed or put in another order. */
export function MenuLayoutItem(props: ComponentProps<"li">) {
  return <MenuItem {...{ [GLIDING_ITEM_ATTRIBUTE]: "" }} {...props} />
}

export interface SidebarMenuButtonProps
  extends Pick<AnchorHTMLAttributes<HTMLElement>, "href" | "target">, HTMLAttributes<HTMLElement> {
  readonly icon?: IconComponent | undefined
  /** The row stands for what the page shows. */
  readonly isActive?: boolean | undefined
  readonly isUnread?: boolean | undefined
  /** A few characters at the end, such as a time or a shortcut. */
  readonly detail?: ReactNode
  readonly ref?: Ref<HTMLElement> | undefined
}

/** Stands around the item of another component, which it lets glide. */
export function MenuLayoutSlot({ className, ...elementProps }: ComponentProps<"li">) {
  return (
    <IsInItemContext value>
      <li
        {...{ [GLIDING_ITEM_ATTRIBUTE]: "" }}
        {...elementProps}
        className={cn("relative", className)}
      />
    </IsInItemContext>
  )
}

/** What a row shows and does: a link with an address, otherwise a button. */
export function MenuButton({
  icon: Icon,
  isActive = false,
  isUnread = false,
  detail,
  className,
  children,
  ...elementProps
}: SidebarMenuButtonProps) {
  const styles = sidebarMenuVariants({ isActive, isUnread })
  const Element = (elementProps.href === undefined ? "button" : "a") as "a"
  return (
    <Element
      data-sidebar="menu-button"
      data-active={isActive ? "" : undefined}
      aria-current={isActive ? "page" : undefined}
      {...(elementProps as ComponentProps<"a">)}
      className={styles.base({ className })}
    >
      <span className={styles.gutter()}>
        {Icon && <Icon size={16} aria-hidden />}
        {isUnread && !Icon && <span className={styles.unreadDot()} />}
      </span>
      <span className={styles.label()}>{children}</span>
      {detail && <span className={styles.detail()}>{detail}</span>}
    </Element>
  )
}

/** Rows that belong to the row above them. They keep its text edge; a line in the gutter joins them. */
export function MenuSub({ className, ...elementProps }: ComponentProps<"ul">) {
  return (
    <ul
      data-sidebar="menu-sub"
      {...elementProps}
      className={cn(
        "relative flex min-w-0 flex-col before:absolute before:inset-y-1 before:start-3.25 before:w-px before:bg-(--border-darker)",
        className
      )}
    />
  )
}
