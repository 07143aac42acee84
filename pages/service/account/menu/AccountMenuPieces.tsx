import type { ReactNode, Ref } from "react"
import {
  cn,
  SivoButton,
  UserIdentity,
  type SivoButtonProps
} from "../../../base/design-system/index.ts"
import type { AccountMenuUser } from "./accountMenuRecords.ts"

/** Who is signed in. */
export function AccountMenuProfile({ user }: { readonly user: AccountMenuUser }) {
  return (
    <UserIdentity
      userName={user.name}
      orgName={user.name}
      info={user.email}
      size="smaller"
      tooltipOptions={{ side: "right" }}
    />
  )
}

export interface AccountMenuSectionHeaderProps {
  readonly label: string
  /** At the end. */
  readonly actions?: ReactNode
}

export function AccountMenuSectionHeader({ label, actions }: AccountMenuSectionHeaderProps) {
  return (
    <div className="flex min-h-6 items-center justify-between gap-2 ps-2 text-ui-xs text-muted">
      {label}
      {actions}
    </div>
  )
}

export interface AccountMenuScrollAreaProps {
  /** Gets the element that scrolls. */
  readonly viewportRef: Ref<HTMLDivElement>
  /** In pixels, however short the list is. */
  readonly minHeight?: number
  readonly children: ReactNode
}

/** Grows with its list, and scrolls when that is long. */
export function AccountMenuScrollArea({
  viewportRef,
  minHeight = 0,
  children
}: AccountMenuScrollAreaProps) {
  return (
    <div
      ref={viewportRef}
      style={{ minHeight }}
      className="max-h-80 flex-1 scroll-py-1 overflow-y-auto overscroll-contain p-1"
    >
      {children}
    </div>
  )
}

export function AccountMenuIconButton(props: SivoButtonProps) {
  return <SivoButton variant="ghost-muted" mode="icon-only" size="2xs" {...props} />
}

/** A frame that is open at its end, with an arrow that leaves it. */
export function AccountMenuLogoutIcon({ className }: { readonly className?: string }) {
  return (
    <svg
      viewBox="0 0 16 16"
      width="16"
      height="16"
      aria-hidden
      fill="none"
      stroke="currentColor"
      strokeWidth="1.333"
      strokeLinecap="square"
      className={cn("rtl:-scale-x-100", className)}
    >
      <path d="M8.5 2.67H3.33v10.66H8.5M6.67 8h6M10.33 5.33L13 8l-2.67 2.67" />
    </svg>
  )
}
