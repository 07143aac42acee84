/*
 * Lays out the first view of the menu: the person with the help menu, the present organization and
 * workspace, the caller's own items, the theme and signing out. The two context buttons only
 * report which list to open; `AccountMenu` changes the view. Signing out is the one command that
 * runs from here, with its own pending state and error toast.
 */
import { useMutation } from "@tanstack/react-query"
import { Suspense, type ReactNode } from "react"
import {
  IconChevronExpandY,
  OrganizationIdentity,
  SivoDivider,
  toast
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useLogout } from "../commands/useLogout.ts"
import type { AccountMenuView } from "./AccountMenu.tsx"
import {
  AccountMenuLogoutIcon,
  AccountMenuProfile,
  AccountMenuSectionHeader
} from "./AccountMenuPieces.tsx"
import type { AccountMenuUser } from "./accountMenuRecords.ts"
import { AccountMenuThemeSection } from "./AccountMenuTheme.tsx"
import { HelpMenu } from "./lazyMenuParts.ts"
import { WorkspaceIdentity } from "./WorkspaceIdentity.tsx"

/**
 * Shared by the context buttons and the sign-out button, so that they line up.
 */
const row =
  "flex min-h-7 w-full items-center gap-2 rounded-control px-2 text-start hover:bg-state-hover"

export interface AccountMenuOverviewProps {
  readonly user: AccountMenuUser
  /** Where the keyboard goes on. */
  readonly left: AccountMenuView | null
  readonly onOpen: (view: AccountMenuView) => void
  /** Below the workspace. */
  readonly workspaceItems: ReactNode
}

/** What the menu shows first. */
export function AccountMenuOverview({
  user,
  left,
  onOpen,
  workspaceItems
}: AccountMenuOverviewProps) {
  const t = useTranslations("ContextSwitcher")
  return (
    <div className="min-h-0 overflow-y-auto p-1">
      <div className="flex items-center justify-between gap-2 py-1 ps-2 pe-1">
        <AccountMenuProfile user={user} />
        <Suspense fallback={null}>
          <HelpMenu />
        </Suspense>
      </div>
      <SivoDivider className="my-1" />
      <AccountMenuSectionHeader label={t("label_organization")} />
      <ContextButton
        hint={t("hint_organization")}
        autoFocus={left === "organizations"}
        onClick={() => onOpen("organizations")}
      >
        <OrganizationIdentity
          className="flex-1"
          organizationName={user.organization.name}
          size="smaller"
        />
      </ContextButton>
      <AccountMenuSectionHeader label={t("label_workspace")} />
      <ContextButton
        hint={t("hint_workspace")}
        autoFocus={left === "workspaces"}
        onClick={() => onOpen("workspaces")}
      >
        <WorkspaceIdentity name={user.workspace.name} icon={user.workspace.icon} />
      </ContextButton>
      <SivoDivider className="my-1" />
      {workspaceItems}
      <SivoDivider className="my-1" />
      <AccountMenuThemeSection />
      <SivoDivider className="my-1" />
      <SignOutButton />
    </div>
  )
}

/**
 * `autoFocus` is true for at most one of the two buttons, as `left` names a single view.
 */
interface ContextButtonProps {
  readonly hint: string
  readonly autoFocus: boolean
  readonly onClick: () => void
  readonly children: ReactNode
}

/**
 * The rest holds `autoFocus` and `onClick`. React applies `autoFocus` when the button mounts,
 * which works here because the overview is mounted anew on the way back from a list.
 */
function ContextButton({ hint, children, ...buttonProps }: ContextButtonProps) {
  return (
    <button type="button" title={hint} {...buttonProps} className={row}>
      {children}
      <IconChevronExpandY aria-hidden className="size-3.5 shrink-0 text-subtle" />
    </button>
  )
}

/**
 * The button is disabled while signing out, so a second press does not start a second one. After a
 * failure it can be pressed again.
 */
function SignOutButton() {
  const t = useTranslations("AccountMenu.navigation")
  const logout = useLogout()
  const { mutate: signOut, isPending } = useMutation({
    mutationFn: logout,
    // The menu stays as it is, and the toast is the only sign of the failure.
    onError: () => toast.error(t("sign_out_error"))
  })
  // `signOut` is called without arguments, so the click event does not become the mutation's
  // variables.
  return (
    <button type="button" disabled={isPending} onClick={() => signOut()} className={row}>
      <AccountMenuLogoutIcon className="text-muted" />
      {t("sign_out")}
    </button>
  )
}
